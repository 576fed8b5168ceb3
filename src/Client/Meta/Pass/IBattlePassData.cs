namespace Client;

/// <summary>The stages and leaderboards of a season.</summary>
public interface IBattlePassData
{
    List<BattlePassStageInfo> BattlePassStages { get; }

    /// <summary>Three leaderboards: of this season, of the last one, and of the last one as shown beside the global leaderboard.</summary>
    EventLeaderBoardCustomData? CurrentLbCustomData { get; }
    EventLeaderBoardCustomData? LastLbCustomData { get; }
    EventLeaderBoardCustomData? LastGlobleLbCustomData { get; }

    /// <param name="onBattleStageUnlocked">Called when a stage begins.</param>
    void Init(Action<BattlePassStageInfo> onBattleStageUnlocked);

    /// <summary>Stops waiting for the next stages.</summary>
    void Dispose();
}
