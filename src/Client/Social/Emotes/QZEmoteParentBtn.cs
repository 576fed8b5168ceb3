using QZ_MiniTasks;

namespace Client;

/// <summary>The button that opens the wheel of faces, as long as its player may make one.</summary>
public sealed class QZEmoteParentBtn : Component
{
    [Field] Button mButton = null!;

    Action? OnButtonTapped;
    bool canInteract = true;

    public void InitializeButton(Action onBtnTapped)
    {
        OnButtonTapped = onBtnTapped;
        mButton.Tapped += ButtonTapped;
    }

    void ButtonTapped()
    {
        if (!canInteract) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        OnButtonTapped?.Invoke();
    }

    /// <summary>Whoever may make none just now needs no open wheel either.</summary>
    public void EnableDisableInteraction(bool enable)
    {
        if (canInteract == enable) return;
        canInteract = mButton.Interactable = enable;
        if (!enable) QZPopUpManager.Instance?.HideEmoteWheel();
    }
}
