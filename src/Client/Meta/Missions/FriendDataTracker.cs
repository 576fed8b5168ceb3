using Tarsel.Analytics;

namespace Client;

/// <summary>Counts new friends, and friends in the same match, for missions.</summary>
public sealed class FriendDataTracker : BaseDataTracker, IDisposable
{
    const string FriendAddCountKey = "fadd";

    public FriendDataTracker()
    {
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        QZ_GameEventHandler.Instance().OnMatchStarted += OnMatchStarted;
        QZ_GameEventHandler.Instance().OnMatchEnded += OnMatchEnded;
    }

    public void Dispose()
    {
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
        QZ_GameEventHandler.Instance().OnMatchStarted -= OnMatchStarted;
        QZ_GameEventHandler.Instance().OnMatchEnded -= OnMatchEnded;
    }

    void OnFriendAdded(VLFriend friend)
    {
        IncrementIntValue(FriendAddCountKey, 1);
        RaiseTrackedDataUpdated();
    }

    void OnMatchStarted(Dictionary<string, object> match) => StoreFriendCount(match);

    void OnMatchEnded(MatchStatus status, Dictionary<string, object> match) => StoreFriendCount(match);

    void StoreFriendCount(Dictionary<string, object> match)
    {
        // Reads the number of friends from the match's data, and stores it in this tracker.
        GetFriendPlayData(match);
        RaiseTrackedDataUpdated();
    }
}
