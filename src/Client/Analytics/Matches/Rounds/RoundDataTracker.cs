using Client;

namespace QZ.Core;

/// <summary>Base class for trackers that collect the special analytics data of a shooter match or a Pool Party game while it is played.</summary>
public abstract class RoundDataTracker(GameManager gameManager, RoundDataTracker.RoundDataFetchedDel onRoundDataCalculationDone) : IDisposable
{
    public delegate void RoundDataFetchedDel(bool isRoundEnd);

    protected readonly GameManager gameManager = gameManager;
    protected readonly RoundDataFetchedDel OnRoundDataFetched = onRoundDataCalculationDone;
    readonly Dictionary<string, object?> roundData = [];

    public abstract string dataTrackerId { get; }
    public virtual bool includeRoundEndDataInMatchSummary => false;

    /// <summary>True if the mode has no rounds.</summary>
    public virtual bool enableMatchTrackerOnly => false;

    public Dictionary<string, object?> GetRoundData() => roundData;
    public void SetRoundData(string key, object? value) => roundData[key] = value;
    public bool HasRoundData(string key) => roundData.ContainsKey(key);

    public void Dispose()
    {
        Cleanup();
        GC.SuppressFinalize(this);
    }

    protected abstract void Cleanup();
}
