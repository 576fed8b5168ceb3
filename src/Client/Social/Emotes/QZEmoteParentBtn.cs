using QZ_MiniTasks;

namespace Client;

/// <summary>The button that opens the wheel of faces, as long as its player may make one. While one of his is shown there is no second.</summary>
public sealed class QZEmoteParentBtn : Component
{
    /// <summary>By then an emote is over, also one that the room has dropped.</summary>
    const float kLongest = 3;

    [Field] Button mButton = null!;

    /// <summary>Where the wheel may lie in this match, the best one first; none: where it lies in a lobby.</summary>
    [Field] List<Rect> mWheelPlaces = [];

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
        if (mWheelPlaces.Count > 0) QZEmojiHandler.instance?.LieOn(mWheelPlaces.Find(place => !HidesMe(place)) ?? mWheelPlaces[0]);
    }

    static bool HidesMe(Rect place) =>
        GameManager.GetInstance().GetMyClassicFigure() is { } me && Camera.Main is { } camera && me.IsUnder(camera.BoxInWorld(place.Box));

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
