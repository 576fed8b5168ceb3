namespace Client;

/// <summary>Keys of the data by which the server describes a player's progress in a pass.</summary>
public static class BattlePassConstants
{
    public const string BattlePassPointsId = "bppt", BattlePassLevelId = "bplvl", BattlePassTypeId = "bptp",
        BattlePassFreeClaimedLvlId = "bpfc", BattlePassGoldenClaimedLvlId = "bpgc";
}
