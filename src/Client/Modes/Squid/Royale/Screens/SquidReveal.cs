using Protocol.Rooms;

namespace Client;

/// <summary>
/// Reveal screens of the playground and the island. A match on the island begins with one that shows the local player's squad. In both modes, another one shows
/// the players of each round before it begins.
/// </summary>
public sealed class SquidReveal : RoleReveal
{
    const string silRoleRevealAddress = "sil_rolereveal", srRoleRevealAddress = "sr_rolereveal", kTowers = "sr_towers";

    static Game? Room => GameManager.GetInstance().GameData.Game;

    /// <summary>True on the island while there is no round.</summary>
    static bool IsLanding => Room is { CurrentSquidGame: SquidGameType.NONE } && GameManager.GetInstance().Mode == GameMode.SQUID_ISLAND;

    public override string Address
    {
        get
        {
            if (IsLanding) return silRoleRevealAddress;
            return Room is { CurrentSquidGame: SquidGameType.TUG_OF_WAR } ? kTowers : srRoleRevealAddress;
        }
    }

    public override void Show(Node panel, PlayerRoleInfoUI host)
    {
        if (!IsLanding) host.SetRoleHeader(isImposter: false);
        // The panel has only one of these screens.
        if (panel.Get<SILRoleRevealScreen>() is { } island) island.ShowSILRoleRevealScreen(host.SetRoleHeader);
        else if (panel.Get<SquidTowersScreen>() is { } towers) towers.ShowTugOfWarRoleRevealScreen();
        else if (panel.Get<SquidRevealScreen>() is { } round) ShowRound(round);
    }

    static void ShowRound(SquidRevealScreen screen)
    {
        if (Room is { CurrentSquidGame: SquidGameType.MARBLES }) screen.ShowMarbleRoleRevealScreen();
        else screen.ShowSquidRoyaleDefaultRoleRevealScreen();
    }

    public override (string Words, bool IsRed) Header(Player? me, bool isImposter) =>
        IsLanding ? SetHeaderForSquidIsland(isGuard: me is { IsDevil: true }) : (Words: SetHeaderInforForSquidEvent(), IsRed: false);

    /// <summary>Returns the header at the start of the island, such as "YOU ARE A GUARD".</summary>
    static (string Words, bool IsRed) SetHeaderForSquidIsland(bool isGuard) =>
        (isGuard ? QZ_UI_Screen_Strings.YOU_ARE_GUARD : QZ_UI_Screen_Strings.YOU_ARE_A_PUMBLE, isGuard);

    public override void FadeOut(Node panel) => panel.Get<SILRoleRevealScreen>()?.FadeOutPanel(fDelay: 0);

    public override void OnClosed()
    {
        if (GameManager.GetInstance().Mode == GameMode.SQUID_ISLAND) QZ_MapRoomSoundManager.Instance?.InitializeRoomSounds();
    }

    /// <summary>Returns the header before a round, which is the name of the round.</summary>
    static string SetHeaderInforForSquidEvent() => ScriptLocalization.Get(SquidQueries.Now?.Title ?? "");
}
