namespace Client;

/// <summary>The stages and leaderboards of a season.</summary>
public interface IBattlePassData
{
    List<BattlePassStageInfo> BattlePassStages { get; }

    /// <summary>The leaderboard of this season.</summary>
    EventLeaderBoardCustomData? CurrentLbCustomData { get; }
    /// <summary>The leaderboard of the last season, with the texts for players who open it from this season's leaderboard.</summary>
    EventLeaderBoardCustomData? LastLbCustomData { get; }
    /// <summary>The leaderboard of the last season, with the texts for players who open it from the global leaderboards.</summary>
    EventLeaderBoardCustomData? LastGlobleLbCustomData { get; }

    /// <param name="onBattleStageUnlocked">Called when a stage begins.</param>
    void Init(Action<BattlePassStageInfo> onBattleStageUnlocked);

    /// <summary>Cancels the callback of <see cref="Init"/>.</summary>
    void Dispose();
}
