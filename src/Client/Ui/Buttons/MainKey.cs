namespace Client;

/// <summary>
/// Lets Enter and Space press one button of the page: the one that a tutorial's hand points at, else the one with a highlight ring, else the one marked as
/// <see cref="MainButton"/>. Buttons that cost something have no ring, so that the keys don't spend anything.
/// </summary>
public sealed class MainKey : Component
{
    /// <summary>Seconds after a press in which a second press may still be meant for the previous screen.</summary>
    const float kRepeatTime = 1.1f;

    static long sHandledFrame = -1;

    /// <summary>The button whose ring is hidden because the key can't press it yet.</summary>
    static Button? sBlocked;

    double mPressedAt = double.NegativeInfinity;

    /// <summary>True if the key was pressed in this frame and nothing has reacted to it yet.</summary>
    internal static bool IsPressUnhandled => !IsPressHandled && IsPressed;
    internal static bool IsPressed => Keys.WentDown("Enter") || Keys.WentDown("Space");
    internal static bool IsPressHandled => sHandledFrame == Clock.Frame;

    /// <summary>The button that Enter and Space are meant for; null if there is none.</summary>
    public static Button? Target => Candidates.FirstOrDefault(static button => button is { IsInReach: true } && MayPress(button));

    /// <summary>The buttons that Enter or Space could press, in order of priority.</summary>
    static IEnumerable<Button?> Candidates
    {
        get
        {
            yield return CrateTutorial.Instance?.PointedAt;
            yield return BattlePassTutorialObject.PointedAt;
            // Screen 0 is in front.
            for (int i = 0; UIManager.Instance?.GetScreen(i) is { } page; i++)
            {
                foreach (var ringed in RingedOn(page)) yield return ringed;
                // Ring is false while a button costs something.
                foreach (var marked in MainButton.MarkedOn(page).Where(static button => button is { Ring: true })) yield return marked;
            }
            // Outside of screens rings don't count, since lobbies and matches have keys of their own.
            foreach (var marked in MainButton.MarkedOn(page: null)) yield return marked;
        }
    }

    internal static IEnumerable<Button?> RingedOn(PopUp page) =>
        page.Node.GetAllBelow<Panel>().Where(static panel => panel.HasRing || panel == sBlocked).Select(panel => panel.Node.GetAbove<Button>());

    protected override void OnFrame()
    {
        bool isSoonAfterPress = Clock.AppNow < mPressedAt + kRepeatTime;
        if (!isSoonAfterPress) Unblock();
        if (!IsPressed) return;
        mPressedAt = Clock.AppNow;
        if (IsPressHandled || Target is not { } target) return;
        // The second press may have been meant for the previous screen. It must not start a match.
        if (isSoonAfterPress && MainButton.Of(target) is { BeginsMatch: true })
        {
            sHandledFrame = Clock.Frame;
            Block(target);
        }
        else Press(target);
    }

    /// <summary>Hides the ring of a button while the key doesn't press it yet. Only one button is blocked at a time.</summary>
    static void Block(Button button)
    {
        if (button == sBlocked) return;
        Unblock();
        sBlocked = button;
        button.RingBlockers++;
    }

    /// <summary>Shows the ring of the blocked button again, if there is one.</summary>
    static void Unblock()
    {
        if (sBlocked.IsAlive()) sBlocked.RingBlockers--;
        sBlocked = null;
    }

    /// <summary>Presses the button if possible. Then the key press counts as handled, so that it can't press a button of the next screen too.</summary>
    internal static void Press(Button? button)
    {
        if (button?.Click() == true) sHandledFrame = Clock.Frame;
    }

    /// <summary>Whether the key may press the button. During a match Enter and Space are used for chat and fighting.</summary>
    public static bool MayPress(Button button) => MainButton.Of(button) is { EndsMatch: true } || !IsInMatch;

    static bool IsInMatch
    {
        get
        {
            if (GameManager.GetInstance() is not { } game) return false;
            if (game.IsPWTutorial) return true;
            return game.SFS.IsConnectedToGameRoom() && game.gameState is not (SubState.Lobby or SubState.GameStats);
        }
    }
}
