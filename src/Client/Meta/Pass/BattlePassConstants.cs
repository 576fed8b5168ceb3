namespace Client;

/// <summary>Under which names the server tells how far a player has come in a pass.</summary>
public static class BattlePassConstants
{
    public const string BattlePassPointsId = "bppt", BattlePassLevelId = "bplvl", BattlePassTypeId = "bptp",
        BattlePassFreeClaimedLvlId = "bpfc", BattlePassGoldenClaimedLvlId = "bpgc";
}
