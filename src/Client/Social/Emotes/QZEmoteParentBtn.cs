using QZ_MiniTasks;

namespace Client;

/// <summary>The button that opens the wheel of faces, as long as its player may make one. While one of his is shown there is no second.</summary>
public sealed class QZEmoteParentBtn : Component
{
    /// <summary>By then an emote is over, also one that the room has dropped.</summary>
    const float kLongest = 3;

    [Field] Button mButton = null!;

    Action? OnButtonTapped;
    bool canInteract = true, mIsShowing;

    public void InitializeButton(Action onBtnTapped)
    {
        OnButtonTapped = onBtnTapped;
        mButton.Tapped += ButtonTapped;
    }

    protected override void OnEnabled()
    {
        QZEmojiHandler.OnEmoteViewEnabled += OnEmoteViewEnabled;
        GoOn();
    }

    protected override void OnDisabled() => QZEmojiHandler.OnEmoteViewEnabled -= OnEmoteViewEnabled;

    void ButtonTapped()
    {
        if (!canInteract || mIsShowing) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        OnButtonTapped?.Invoke();
    }

    /// <summary>Whoever may make none just now needs no open wheel either.</summary>
    public void EnableDisableInteraction(bool enable)
    {
        if (canInteract == enable) return;
        canInteract = enable;
        Redraw();
        if (!enable) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    void OnEmoteViewEnabled(bool enabled)
    {
        GoOn();
        if (enabled) return;
        mIsShowing = true;
        Redraw();
        Schedule(GoOn, kLongest);
    }

    void GoOn()
    {
        Unschedule(GoOn);
        mIsShowing = false;
        Redraw();
    }

    void Redraw() => mButton.Interactable = canInteract && !mIsShowing;
}
