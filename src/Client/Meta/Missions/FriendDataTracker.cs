using Tarsel.Analytics;

namespace Client;

/// <summary>Counts for the missions new friends, and those with whom the player plays.</summary>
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

    void OnMatchStarted(Dictionary<string, object> match)
    {
        GetFriendPlayData(match);
        RaiseTrackedDataUpdated();
    }

    void OnMatchEnded(MatchStatus status, Dictionary<string, object> match)
    {
        GetFriendPlayData(match);
        RaiseTrackedDataUpdated();
    }
}
