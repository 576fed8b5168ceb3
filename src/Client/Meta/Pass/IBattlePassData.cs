namespace Client;

/// <summary>What belongs to a season beside its levels: its stages, and the boards that its pass opens.</summary>
public interface IBattlePassData
{
    List<BattlePassStageInfo> BattlePassStages { get; }

    /// <summary>The board of this season, that of the last one among its holders, and that of the last one for everybody.</summary>
    EventLeaderBoardCustomData? CurrentLbCustomData { get; }
    EventLeaderBoardCustomData? LastLbCustomData { get; }
    EventLeaderBoardCustomData? LastGlobleLbCustomData { get; }

    /// <param name="onBattleStageUnlocked">Told of each stage the moment it begins.</param>
    void Init(Action<BattlePassStageInfo> onBattleStageUnlocked);

    /// <summary>No longer waits for its stages.</summary>
    void Dispose();
}
