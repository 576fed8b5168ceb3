namespace Client;

/// <summary>Keys of a player's progress in the data of a pass.</summary>
public static class BattlePassConstants
{
    public const string BattlePassPointsId = "bppt", BattlePassLevelId = "bplvl", BattlePassTypeId = "bptp",
        BattlePassFreeClaimedLvlId = "bpfc", BattlePassGoldenClaimedLvlId = "bpgc";
}
