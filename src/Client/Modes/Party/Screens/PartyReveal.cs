using Protocol.Rooms;

namespace Client;

/// <summary>Introduces the games of Pool Party to players and spectators, with squads, poster and rules.</summary>
public sealed class PartyReveal : RoleReveal
{
    public override string Address => "dpg_revealScreen";
    public override string Clip => "Reveal_Teams";
    public override (float Time, float After) Closing => (0.4f, 0);
    public override bool IsWholeScreen => true;

    public override void Show(Node panel, PlayerRoleInfoUI host) => panel.Get<DPGRevealScreen>()?.InitializeDPGRevealScreen();

    public override (string Words, bool IsRed) Header(Player? me, bool isImposter) => ("", false);
}
