namespace Client;

/// <summary>START, then UP and DOWN. A hand shows newcomers what they are for.</summary>
public sealed class GBButtonManagerScript : Component
{
    const float kChange = 0.1f;

    [Field] Button startEndBtn = null!, moveUpBtn = null!, moveDownBtn = null!;
    [Field] Node mStartHint = null!, mJumpHint = null!;

    bool mIsShown;

    public Action? Started { get; set; }

    /// <summary>0 for the upper pane.</summary>
    public Action<int>? Jumped { get; set; }

    protected override void OnCreated()
    {
        startEndBtn.Tapped += () => Started?.Invoke();
        moveUpBtn.Tapped += () => Jumped?.Invoke(0);
        moveDownBtn.Tapped += () => Jumped?.Invoke(1);
        HideAllBtn();
    }

    public void ShowStartBtn(bool withHint)
    {
        HideAllBtn();
        startEndBtn.Node.Active = true;
        mStartHint.Active = withHint;
    }

    public void ShowUpDownButton(bool withHint)
    {
        startEndBtn.Node.Active = false;
        moveUpBtn.Node.Active = moveDownBtn.Node.Active = true;
        mJumpHint.Active = withHint;
        EnambleInteractableUpDownButton(true);
    }

    /// <summary>In the air there is nothing to choose.</summary>
    public void EnambleInteractableUpDownButton(bool value)
    {
        if (value == mIsShown) return;
        mIsShown = value;
        if (!value) mJumpHint.Active = false;
        foreach (var button in new[] { moveUpBtn, moveDownBtn })
        {
            button.Interactable = value;
            button.Node.ScaleTo(value ? 1 : 0.85f, value ? 1 : 0.85f, kChange);
        }
    }

    public void HideAllBtn()
    {
        startEndBtn.Node.Active = moveUpBtn.Node.Active = moveDownBtn.Node.Active = mStartHint.Active = mJumpHint.Active = false;
        mIsShown = false;
    }
}
