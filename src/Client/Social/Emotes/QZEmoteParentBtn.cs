using QZ_MiniTasks;

namespace Client;

/// <summary>Button that opens the emote wheel. Disabled for a moment after the player has sent an emote, and while emotes are forbidden.</summary>
public sealed class QZEmoteParentBtn : Component
{
    /// <summary>Seconds after which the button no longer waits for the end of an emote, since the room may have dropped the emote.</summary>
    const float kMaxEmoteTime = 3;

    [Field] Button mButton = null!;

    /// <summary>Areas for the wheel, the best one first; those over the player's figure are avoided. If empty, the wheel keeps its place.</summary>
    [Field] List<Rect> mWheelPlaces = [];

    Action? OnButtonTapped;
    bool canInteract = true, mIsWaiting;

    public void InitializeButton(Action onBtnTapped)
    {
        OnButtonTapped = onBtnTapped;
        mButton.Tapped += ButtonTapped;
    }

    protected override void OnEnabled()
    {
        QZEmojiHandler.OnEmoteViewEnabled += OnEmoteViewEnabled;
        EnableAgain();
    }

    protected override void OnDisabled() => QZEmojiHandler.OnEmoteViewEnabled -= OnEmoteViewEnabled;

    void ButtonTapped()
    {
        if (!canInteract || mIsWaiting) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        OnButtonTapped?.Invoke();
        if (mWheelPlaces.Count == 0) return;
        Rect area = mWheelPlaces.Find(place => !CoversPlayer(place)) ?? mWheelPlaces[0];
        QZEmojiHandler.instance?.FitInto(area);
    }

    static bool CoversPlayer(Rect place) =>
        GameManager.GetInstance().GetMyClassicFigure() is { } me && Camera.Main is { } camera && me.IsCoveredBy(camera.BoxInWorld(place.Box));

    /// <summary>Allows or forbids emotes. Forbidding them also closes the wheel.</summary>
    public void EnableDisableInteraction(bool enable)
    {
        if (canInteract == enable) return;
        canInteract = enable;
        Redraw();
        if (!enable) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    /// <summary>Called when the player has sent an emote, and when the emote of any player has ended.</summary>
    /// <param name="maySend">False if the player has to wait before sending the next one.</param>
    void OnEmoteViewEnabled(bool maySend)
    {
        // Ends the wait for an earlier emote.
        EnableAgain();
        if (maySend) return;
        mIsWaiting = true;
        Redraw();
        Schedule(EnableAgain, kMaxEmoteTime);
    }

    void EnableAgain()
    {
        Unschedule(EnableAgain);
        mIsWaiting = false;
        Redraw();
    }

    void Redraw() => mButton.Interactable = canInteract && !mIsWaiting;
}
