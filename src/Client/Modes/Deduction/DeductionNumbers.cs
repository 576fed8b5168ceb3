using Protocol.Rooms;

namespace Client;

/// <summary>The rules that apply to the current hidden-role match.</summary>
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

        public MazeRules MazeRules => game.Mode == GameMode.COPS_N_ROBBERS ? MatchRules.Of<CopsRules>().Maze : MatchRules.Of<MysteryRules>().Maze;

        /// <summary>Rules of the active sabotage; null if there is none.</summary>
        public MysteryRules.Mischief? Mischief => game.GameData.GetActiveSabotageId() is { } id ? game.MischiefOf(id) : null;

        public MysteryRules.Mischief? MischiefOf(string id) => MatchRules.Of<MysteryRules>().Sabotage.Kinds.GetValueOrDefault(id);

        /// <summary>View distance of the local player while alive, in world units, without the effects of pets and sabotages.</summary>
        public float PlayerVision
        {
            get
            {
                if (game.GameData.Game?.GameSettings is not { } settings) return 0;
                var vision = game.GameData.GetMyPlayer() is { IsDevil: true } ? settings.DevilVision : settings.PumbleVision;
                return (float)vision * game.DeductionRules.Sight.Unit;
            }
        }
    }
}
