namespace Client;

/// <summary>Enter and Space press the button it lies on: the one main button of its screen, never one that spends or quits.</summary>
public sealed class MainButton : Component
{
    static double sHandledAt = -1;

    /// <summary>In a room these keys mean the chat and the fight; only where a match is over they still mean this.</summary>
    [Field] bool mEndsMatch;

    /// <summary>While this one stands beside it there is a choice, and no main button.</summary>
    [Field] Node? mUnless;

    static bool IsInRoom => GameManager.GetInstance() is { } game && (game.IsPWTutorial || game.SFS.IsConnectedToGameRoom());

    protected override void OnFrame()
    {
        // one press, one button: it may have opened the next screen already
        if (sHandledAt == Clock.AppNow || !(Keys.WentDown("Enter") || Keys.WentDown("Space")) || (IsInRoom && !mEndsMatch) || mUnless is { IsActive: true })
            return;
        if (Node.Get<Button>() is { } button && button.Click()) sHandledAt = Clock.AppNow;
    }
}
