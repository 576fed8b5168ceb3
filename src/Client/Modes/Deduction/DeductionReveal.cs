using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Reveals the player's role before a hidden-role match: pumble or devil, cop or robber.</summary>
public sealed class DeductionReveal : RoleReveal
{
    static GameMode Mode => GameManager.GetInstance().Mode;

    const string mmRoleRevealAddress = "mm_rolereveal", crRoleRevealAddress = "cr_rolereveal";

    static bool IsPrisonBreak => Mode == GameMode.COPS_N_ROBBERS;

    public override string Address => IsPrisonBreak ? crRoleRevealAddress : mmRoleRevealAddress;

    // Despite its name, "Cops_Reveal" also plays before hide-and-seek.
    public override string Clip => Mode == GameMode.MURDER_MYSTERY ? "Reveal_Secret" : "Cops_Reveal";
    public override (float Time, float After) Closing => (0.8f, 0.2f);

    public override void Show(Node panel, PlayerRoleInfoUI host)
    {
        // Each of the two panels has only one of these screens.
        panel.Get<QZCopsAndRobberRevealScreen>()?.InitializeCopsAndRobberRevealScreen(host.SetRoleHeader, host.HideHeader);
        panel.Get<QZRoleRevealMMScreen>()?.ShowMMorHSRoleRevealScreen(host.SetRoleHeader);
    }

    public override (string Words, bool IsRed) Header(Player? me, bool isImposter)
    {
        if (IsPrisonBreak) return (isImposter ? YOU_ARE_COP : YOU_ARE_ROBBER, isImposter);
        return (isImposter ? YOU_ARE_DEVIL : YOU_ARE_PUMBLE, isImposter);
    }

    public override void FadeOut(Node panel) => panel.Get<QZRoleRevealMMScreen>()?.FadeOutPanel(fDelay: 0);

    public override void OnClosed()
    {
        QZ_MapRoomSoundManager.Instance?.InitializeRoomSounds();
        InitializeConsoleMessage();
    }

    /// <summary>Shows the player's objective, if there is one. In hide-and-seek, a reminder to hide may follow.</summary>
    static void InitializeConsoleMessage()
    {
        var me = GameManager.GetInstance().GameData.GetMyPlayer();
        if (Objective(me) is { } words) InGameManager.Instance?.InitConsoleMessage(words, showDelay: 1, hideDelay: 4);
        HiddenManager.Instance?.RemindToHide();
    }

    static string? Objective(Player? me) => (Mode, me) switch
    {
        (_, null or { IsSpectator: true }) => null,
        (GameMode.HIDE_N_SEEK, { IsDevil: true }) => $"<color=#FF5A6E>{DEVIL_OBJ_MESSAGE}</color>",
        (GameMode.HIDE_N_SEEK, _) => $"<color=#8BE04E>{TASK_FINISH_MSG}</color>",
        (GameMode.COPS_N_ROBBERS, { IsPumble: true }) => FINISH_ALL_TASKS,
        (GameMode.COPS_N_ROBBERS, _) => CAPTURE_ALL_ROBBERS,
        _ => null,
    };
}
