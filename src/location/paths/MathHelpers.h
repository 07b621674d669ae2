#pragma once

#include <cmath>
#include <numbers>
#include <span>

#include "engine/base/Error.h"
#include "engine/base/RandomInt.h"

namespace hearth {

namespace MathHelpers {

// -1, 0 or 1; 0 for what is no number.
inline int Sign(float value) {
    return (value > 0) - (value < 0);
}
inline float Sqrt(float value) {
    return std::sqrt(value);
}
// From a up to b, b left out.
inline double RandomRange(double a, double b, IRandomGenerator& random) {
    return (b - a) * random.nextDouble() + a;
}
inline double Random(IRandomGenerator& random, double max) {
    return RandomRange(0, max, random);
}
// Good for small angles.
inline float FastSin(float x) {
    return x * (1 - x * x / 6);
}
inline float FastCos(float x) {
    return 1 - x * x * (0.5f - x * x / 24);
}
inline float ToDegrees(float x) {
    return x * 180 / std::numbers::pi_v<float>;
}
inline float ToRadians(float x) {
    return x * std::numbers::pi_v<float> / 180;
}

}  // namespace MathHelpers

// The line y = intercept + slope * x that passes a cloud of points with the least squares; rSquared says how well, 1 is
// exactly.
struct LinearRegression {
    double rSquared, intercept, slope;

    // Of the points from `start` up to `end`, which is left out.
    static LinearRegression Fit(std::span<const double> xs, std::span<const double> ys, int start, int end) {
        double sumX = 0, sumY = 0, sumXY = 0, sumXX = 0, sumYY = 0;
        for (int i = start; i < end; ++i) {
            const double x = At(xs, i), y = At(ys, i);
            sumX += x, sumY += y, sumXY += x * y, sumXX += x * x, sumYY += y * y;
        }
        const double count = end - start;
        const double sxy = sumXY - sumX * sumY / count;
        const double sxx = sumXX - sumX * sumX / count;
        const double syy = sumYY - sumY * sumY / count;
        const double slope = sxy / sxx;
        return {sxy * sxy / (syy * sxx), sumY / count - sumX / count * slope, slope};
    }
};

}  // namespace hearth
