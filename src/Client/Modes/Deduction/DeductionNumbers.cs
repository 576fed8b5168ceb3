using Protocol.Rooms;

namespace Client;

/// <summary>The numbers of the running hidden-role match.</summary>
static class DeductionNumbers
{
    extension(GameManager game)
    {
        public DeductionRules DeductionRules => game.Mode switch
        {
            GameMode.HIDE_N_SEEK => MatchRules.Of<HideRules>(),
            GameMode.COPS_N_ROBBERS => MatchRules.Of<CopsRules>(),
            _ => MatchRules.Of<MysteryRules>(),
        };

        /// <summary>How far I see while I live.</summary>
        public float PlayerVision => game.GameData.Game?.GameSettings is not { } room ? 0
            : (float)(game.GameData.GetMyPlayer() is { IsDevil: true } ? room.DevilVision : room.PumbleVision) * game.DeductionRules.Sight.Unit;
    }
}
