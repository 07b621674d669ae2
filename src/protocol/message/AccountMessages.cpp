/*
 * Expands the record code for the account messages in one place. Their header merely
 * forward-declares the structures they point to; the record headers are included here instead.
 */
#include "protocol/message/AccountMessages.h"

#include "engine/record/ImplementRecord.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/CatalogRecords.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

// Each message struct of the header has its line here, and a new one needs its own.
IMPLEMENT_RECORD(PushTokenRequest)
IMPLEMENT_RECORD(ErrorReportRequest)
IMPLEMENT_RECORD(ProfileNameRequest)
IMPLEMENT_RECORD(ProfileNameResponse)
IMPLEMENT_RECORD(PlatformAccountRequest)
IMPLEMENT_RECORD(PlatformAccountResponse)
IMPLEMENT_RECORD(LinkProfileRequest)
IMPLEMENT_RECORD(LinkProfileResponse)
IMPLEMENT_RECORD(AdvertisingIdRequest)
IMPLEMENT_RECORD(AdvertisingIdResponse)
IMPLEMENT_RECORD(TrackingInfoRequest)
IMPLEMENT_RECORD(TrackingInfoResponse)
IMPLEMENT_RECORD(AdImpressionRequest)

}  // namespace hearth
