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

    /// <summary>The player has muted or opened it.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>On means muted.</summary>
    public bool IsOn { get; private set; }

    protected override void OnCreated()
    {
        mFace.Tapped += () =>
        {
            SetToggleState(!IsOn);
            Changed?.Invoke(IsOn);
        };
    }

    public void SetToggleState(bool isMuted)
    {
        IsOn = isMuted;
        m_IconImg.Sprite = isMuted ? onIcon : offIcon;
        if (mOpenStyle.Length > 0) mFace.Style = isMuted ? mMutedStyle : mOpenStyle;
        mKnob?.Color = isMuted ? activeStateColor : inactiveStateColor;
    }

    public void UpdateIcon(Sprite? onIcon, Sprite? offIcon, string openStyle)
    {
        (this.onIcon, this.offIcon, mOpenStyle) = (onIcon, offIcon, openStyle);
        SetToggleState(IsOn);
    }

    public void EnableToggle(bool isEnabled) => mFace.Interactable = isEnabled;
}
