using Protocol.Rooms;

namespace Client;

/// <summary>Before each round those who are still in have their picture taken.</summary>
public sealed class SquidReveal : RoleReveal
{
    public override string Address => GameManager.GetInstance().GameData.Game is { CurrentSquidGame: SquidGameType.TUG_OF_WAR } ? "sr_towers" : "sr_rolereveal";

    public override void Show(Node panel, PlayerRoleInfoUI host)
    {
        host.SetRoleHeader(false);
        panel.Get<SquidRevealScreen>()?.ShowSquidRoyaleDefaultRoleRevealScreen();
        panel.Get<SquidTowersScreen>()?.ShowTugOfWarRoleRevealScreen();
    }

    public override (string Words, bool IsRed) Header(Player? me, bool isImposter) => (NameOf(GameManager.GetInstance().GameData.Game), false);

    static string NameOf(Game? room) => ScriptLocalization.Get(room?.CurrentSquidGame switch
    {
        SquidGameType.TUG_OF_WAR => "TUG OF WAR",
        SquidGameType.HONEYCOMB => "HONEYCOMB",
        SquidGameType.GLASS_BRIDGE => "GLASS BRIDGE",
        SquidGameType.MARBLES => "MARBLES",
        _ => "REDLIGHT_GREENLIGHT",
    });
}
