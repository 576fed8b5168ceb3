namespace Client;

/// <summary>
/// Enter and Space press the button it lies on, or the one within it: the one main button of its screen,
/// which never spends, quits or begins a match over the last.
/// </summary>
public sealed class MainButton : Component
{
    static long sHandledIn = -1;

    /// <summary>In a match these keys mean the chat and the fight; only where it is just over they still mean this.</summary>
    [Field] bool mEndsMatch;

    /// <summary>While this one stands beside it there is a choice, and no main button.</summary>
    [Field] Node? mUnless;

    /// <summary>The key is newly pressed, and nothing has answered it yet.</summary>
    internal static bool IsCalled => !IsAnswered && IsPressed;
    internal static bool IsPressed => Keys.WentDown("Enter") || Keys.WentDown("Space");
    internal static bool IsAnswered => sHandledIn == Clock.Frame;

    static bool IsInMatch => GameManager.GetInstance() is { } game
        && (game.IsPWTutorial || game.SFS.IsConnectedToGameRoom() && game.gameState is not (SubState.Lobby or SubState.GameStats));

    protected override void OnFrame()
    {
        if (IsCalled && (!IsInMatch || mEndsMatch) && mUnless is not { IsActive: true }) Press(Node.GetBelow<Button>());
    }

    /// <summary>One press of a key, one button: it may have opened the next screen already.</summary>
    internal static void Press(Button? button)
    {
        if (button?.Click() == true) sHandledIn = Clock.Frame;
    }
}
