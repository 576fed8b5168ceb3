using Api;

namespace Client;

/// <summary>Counts matches that the player has started, finished or left, for missions. Also stores the hero and the trophies won.</summary>
public sealed class MatchDataTracker : BaseDataTracker, IDisposable
{
    const string MatchCompletedCountKey = "mc", MatchStartCountKey = "ms", MatchQuitCountKey = "mq";

    public MatchDataTracker()
    {
        VLGameMatchManager.OnMatchStarted += OnMatchStarted;
        VLGameMatchManager.OnMatchEnded += OnMatchEnded;
    }

    public void Dispose()
    {
        VLGameMatchManager.OnMatchStarted -= OnMatchStarted;
        VLGameMatchManager.OnMatchEnded -= OnMatchEnded;
    }

    void OnMatchStarted(StartMatchReply reply)
    {
        IncrementIntValue(MatchStartCountKey, 1);
        RaiseTrackedDataUpdated();
    }

    void OnMatchEnded(GameEndResponse response)
    {
        IncrementIntValue(response.didQuit ? MatchQuitCountKey : MatchCompletedCountKey, 1);
        // Despite its name, this stores the hero.
        GetHeroData();
        SetValue(GameEndDisplayStats.TROPHIES_KEY,
            new GameEndDisplayStats(response).GetEarnedValueFor(GameEndReward.eWinLose, GameEndDisplayStats.TROPHIES_KEY));
        RaiseTrackedDataUpdated();
    }
}
