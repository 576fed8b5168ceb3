using Protocol.Rooms;

namespace Client;

/// <summary>What the playground asks about its room.</summary>
public static class SquidQuestions
{
    extension(GameManager game)
    {
        public SRPlayerController? GetMySRPlayerController() => game.GetSRPlayerController(game.GameData.GetMyPlayer()?.Id);
        public SRPlayerController? GetSRPlayerController(string? playerId) =>
            PlayerControl.Find(game.GameObjectData.SRPlayersDict, playerId) as SRPlayerController;
        public IEnumerable<SRPlayerController> SRFigures() =>
            game.GameObjectData.SRPlayersDict.Values.OfType<SRPlayerController>().Where(figure => figure.IsAlive());
    }

    extension(Util)
    {
        /// <summary>What missions call the playground round that runs; empty between them.</summary>
        public static string GetSRTaskID() => GameManager.GetInstance().GameData.Game?.CurrentSquidGame switch
        {
            SquidGameType.RED_LIGHT_GREEN_LIGHT => "sr.rg",
            SquidGameType.TUG_OF_WAR => "sr.tw",
            SquidGameType.HONEYCOMB => "sr.hc",
            SquidGameType.GLASS_BRIDGE => "sr.gb",
            SquidGameType.MARBLES => "sr.mr",
            _ => "",
        };
    }
}
