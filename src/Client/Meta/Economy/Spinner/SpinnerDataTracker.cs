namespace Client;

/// <summary>Counts the turns of the wheel, for the missions.</summary>
public sealed class SpinnerDataTracker : BaseDataTracker
{
    const string kFree = "fspin", kForClip = "adspin", kAll = "spin";

    public void TrackFreeSpin() => Track(kFree);
    public void TrackAdSpin() => Track(kForClip);

    void Track(string kind)
    {
        IncrementIntValue(kind, 1);
        IncrementIntValue(kAll, 1);
        RaiseTrackedDataUpdated();
    }
}
