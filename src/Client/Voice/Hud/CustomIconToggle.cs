namespace Client;

/// <summary>A button that is either open or muted and shows which, by its face, its icon and, if it has one, its knob.</summary>
public sealed class CustomIconToggle : Component
{
    [Field] Button mFace = null!;
    [Field] Image m_IconImg = null!;
    [Field] Graphic? mKnob;
    [Field] string mOpenStyle = "";
    [Field] string mMutedStyle = "";
    [Field] Sprite? onIcon;
    [Field] Sprite? offIcon;
    [Field] Color activeStateColor = Color.White;
    [Field] Color inactiveStateColor = Color.White;

    Action? toggleTapCallback;

    /// <summary>It has been muted or opened, by the player or by whoever stands in for him.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>On means muted.</summary>
    public bool IsOn { get; private set; }

    protected override void OnCreated()
    {
        mFace.Tapped += () =>
        {
            SetToggleState(!IsOn, false);
            toggleTapCallback?.Invoke();
        };
    }

    public void InitUI(ToggleUIArgs toggleUIArgs)
    {
        toggleTapCallback = toggleUIArgs.toggleTapCallback;
        onIcon = toggleUIArgs.onIcon ?? onIcon;
        offIcon = toggleUIArgs.offIcon ?? offIcon;
        mOpenStyle = toggleUIArgs.offStyle ?? mOpenStyle;
        SetToggleState(toggleUIArgs.isOn, true);
    }

    public void SetToggleState(bool isMuted, bool changeStateWithoutNotify)
    {
        bool isNew = IsOn != isMuted;
        IsOn = isMuted;
        SetToggleUI(isMuted);
        if (isNew && !changeStateWithoutNotify) Changed?.Invoke(isMuted);
    }

    void SetToggleUI(bool isOn)
    {
        m_IconImg.Sprite = isOn ? onIcon : offIcon;
        if (mOpenStyle.Length > 0) mFace.Style = isOn ? mMutedStyle : mOpenStyle;
        mKnob?.Color = isOn ? activeStateColor : inactiveStateColor;
    }

    public void EnableToggle(bool isEnabled) => mFace.Interactable = isEnabled;
}
