/*
 * Adds each claimed offer to the mission counters that match its custom data, then announces the
 * change once.
 */
namespace Client;

/// <summary>Counts claimed offers for the missions.</summary>
public sealed class OfferPurchaseDataTracker : BaseDataTracker
{
    const string kAll = "off", kFree = "dfoff", kDaily = "doff", kDailyCrates = "dcoff";

    public void IncrementOfferClaim(OfferPack offerPack)
    {
        IncrementIntValue(kAll, 1);
        bool isFree = offerPack.PackCustomData is { IsResourceOffer: true };
        if (isFree)
        {
            IncrementIntValue(kFree, 1);
            IncrementIntValue(kDaily, 1);
        }
        // A daily crate that isn't free adds 1 each to "off", "doff" and "dcoff"; a plain offer
        // only to "off".
        if (offerPack.PackCustomData is { IsDailyCrateOffer: true })
        {
            IncrementIntValue(kDaily, 1);
            IncrementIntValue(kDailyCrates, 1);
        }
        RaiseTrackedDataUpdated();
    }
}
