namespace Client;

/// <summary>Counts for the missions the matches that the player finished or left, with whom and for how many trophies.</summary>
public sealed class MatchDataTracker : BaseDataTracker
{
    const string MatchCompletedCountKey = "mc", MatchQuitCountKey = "mq", kHero = "hid", kWithFriends = "fplay";

    public void OnMatchEnded(GameEndResponse response)
    {
        var game = GameManager.GetInstance();
        IncrementIntValue(response.didQuit ? MatchQuitCountKey : MatchCompletedCountKey, 1);
        if (game.CurrentHero is { } hero) SetValue(kHero, hero.Configuration.BaseId);
        SetValue(kWithFriends, game.GameData.MatchPlayers()?.Count(player => VLFriendManager.Instance.GetFriendDetails(VLConstants.ClientGameId, player.Id) != null) ?? 0);
        SetValue(GameEndDisplayStats.TROPHIES_KEY, new GameEndDisplayStats(response).GetEarnedValueFor(GameEndReward.eWinLose, GameEndDisplayStats.TROPHIES_KEY));
        RaiseTrackedDataUpdated();
    }
}
