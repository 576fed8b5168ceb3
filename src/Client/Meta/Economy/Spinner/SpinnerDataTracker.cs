/*
 * Each successful claim in SpinnerManager raises two counts here, one for free or ad spins and the
 * total.
 */
namespace Client;

/// <summary>Counts spins for the missions.</summary>
public sealed class SpinnerDataTracker : BaseDataTracker
{
    const string FreeSpinCountKey = "fspin", AdSpinCountKey = "adspin", SpinCountKey = "spin";

    public void TrackFreeSpin() => Track(FreeSpinCountKey);
    public void TrackAdSpin() => Track(AdSpinCountKey);

    void Track(string kind)
    {
        IncrementIntValue(kind, 1);
        IncrementIntValue(SpinCountKey, 1);
        // Comes after both increments, so that the update covers both.
        RaiseTrackedDataUpdated();
    }
}
