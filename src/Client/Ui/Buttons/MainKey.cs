namespace Client;

/// <summary>
/// Enter and Space, which press one button of the page: where a hand points, else the one with the ring, else the one marked as <see cref="MainButton"/>.
/// So what costs something, what others notice, or what nobody can undo has no ring.
/// </summary>
public sealed class MainKey : Component
{
    /// <summary>Presses that follow each other faster are still meant for what lay there before.</summary>
    const float kAgain = 1.1f;

    static long sHandledIn = -1;

    /// <summary>Its ring is away until the key presses it again.</summary>
    static Button? sWaits;

    double mPressedAt = double.NegativeInfinity;

    /// <summary>The key is newly pressed, and nothing has answered it yet.</summary>
    internal static bool IsCalled => !IsAnswered && IsPressed;
    internal static bool IsPressed => Keys.WentDown("Enter") || Keys.WentDown("Space");
    internal static bool IsAnswered => sHandledIn == Clock.Frame;

    /// <summary>What the key would press now.</summary>
    public static Button? Target => Candidates.FirstOrDefault(static button => button is { IsInReach: true } && MayPress(button));

    /// <summary>Page by page, from the foremost on. A room has no ring, since it has keys of its own.</summary>
    static IEnumerable<Button?> Candidates
    {
        get
        {
            yield return CrateTutorial.Instance?.PointedAt;
            yield return BattlePassTutorialObject.PointedAt;
            for (int i = 0; UIManager.Instance?.GetScreen(i) is { } page; i++)
            {
                foreach (var ringed in RingedOn(page)) yield return ringed;
                foreach (var marked in MainButton.MarkedOn(page).Where(static button => button is { Ring: true })) yield return marked;
            }
            foreach (var marked in MainButton.MarkedOn(null)) yield return marked;
        }
    }

    internal static IEnumerable<Button?> RingedOn(PopUp page) =>
        page.Node.GetAllBelow<Panel>().Where(static panel => panel.HasRing || panel == sWaits).Select(panel => panel.Node.GetAbove<Button>());

    protected override void OnFrame()
    {
        bool isAgain = Clock.AppNow < mPressedAt + kAgain;
        if (!isAgain) LetWait(null);
        if (!IsPressed) return;
        mPressedAt = Clock.AppNow;
        if (IsAnswered || Target is not { } target) return;
        if (isAgain && MainButton.Of(target) is { BeginsMatch: true })
        {
            sHandledIn = Clock.Frame;
            LetWait(target);
        }
        else Press(target);
    }

    /// <summary>So whoever presses too soon sees it, and also when the key is listened to again.</summary>
    static void LetWait(Button? button)
    {
        if (button == sWaits) return;
        if (sWaits.IsAlive()) sWaits.RingWaits--;
        sWaits = button;
        if (button != null) button.RingWaits++;
    }

    /// <summary>One press of a key, one button: it may have opened the next screen already.</summary>
    internal static void Press(Button? button)
    {
        if (button?.Click() == true) sHandledIn = Clock.Frame;
    }

    /// <summary>In a match these keys mean the chat and the fight.</summary>
    public static bool MayPress(Button button) => MainButton.Of(button) is { EndsMatch: true } || !IsInMatch;

    static bool IsInMatch => GameManager.GetInstance() is { } game
        && (game.IsPWTutorial || game.SFS.IsConnectedToGameRoom() && game.gameState is not (SubState.Lobby or SubState.GameStats));
}
