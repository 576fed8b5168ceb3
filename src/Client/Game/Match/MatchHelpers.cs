using Client;
using Protocol.Rooms;

namespace Tarsel;

/// <summary>What <see cref="Util"/> knows about the running match.</summary>
public static class MatchHelpers
{
    const int kMatchesBeforeReplay = 2;

    static Client.GameData Room => GameManager.GetInstance().GameData;

    extension(Util)
    {
        /// <summary>What missions call the playground round that runs; empty for all others.</summary>
        public static string GetSRTaskID() => Room.Game?.CurrentSquidGame switch
        {
            SquidGameType.RED_LIGHT_GREEN_LIGHT => "sr.rg",
            SquidGameType.TUG_OF_WAR => "sr.tw",
            SquidGameType.HONEYCOMB => "sr.hc",
            SquidGameType.GLASS_BRIDGE => "sr.gb",
            SquidGameType.MARBLES => "sr.mr",
            _ => "",
        };

        public static bool CanShowReplayButton() => Room.ProfileStats.GetTotalMatchesPlayed() > kMatchesBeforeReplay;

        public static Status? GetGameStatus() => Room.State.Game().FindOne<Status>(Types.STATUS);
    }
}
