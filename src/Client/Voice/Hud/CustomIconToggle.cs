/*
 * Holds the mute state, which taps flip and code can set through SetToggleState. Both ways update
 * the look, but Changed is raised only for a real change that isn't silent. A tap also runs its
 * own callback.
 */
namespace Client;

/// <summary>Button that mutes and unmutes. Shows its state by style, icon and an optional knob.</summary>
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

    /// <summary>Called with the new state after each change, unless the change was made without notification.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>True while muted.</summary>
    public bool IsOn { get; private set; }

    protected override void OnCreated()
    {
        mFace.Tapped += () =>
        {
            SetToggleState(!IsOn, changeStateWithoutNotify: false);
            // Runs after Changed, so IsOn and any Changed listener are already up to date.
            toggleTapCallback?.Invoke();
        };
    }

    public void InitUI(ToggleUIArgs toggleUIArgs)
    {
        // Unlike the icons and style below, the callback is replaced even by null.
        toggleTapCallback = toggleUIArgs.toggleTapCallback;
        onIcon = toggleUIArgs.onIcon ?? onIcon;
        offIcon = toggleUIArgs.offIcon ?? offIcon;
        mOpenStyle = toggleUIArgs.offStyle ?? mOpenStyle;
        SetToggleState(toggleUIArgs.isOn, changeStateWithoutNotify: true);
    }

    public void SetToggleState(bool isMuted, bool changeStateWithoutNotify)
    {
        bool isNew = IsOn != isMuted;
        IsOn = isMuted;
        // Redraws even when the state is the same, because InitUI may just have replaced the icons
        // or style.
        SetToggleUI(isMuted);
        if (isNew && !changeStateWithoutNotify) Changed?.Invoke(isMuted);
    }

    void SetToggleUI(bool isMuted)
    {
        m_IconImg.Sprite = isMuted ? onIcon : offIcon;
        // An empty open style turns style switching off altogether, so the muted style isn't
        // applied either.
        if (mOpenStyle.Length > 0) mFace.Style = isMuted ? mMutedStyle : mOpenStyle;
        mKnob?.Color = isMuted ? activeStateColor : inactiveStateColor;
    }

    public void EnableToggle(bool isEnabled) => mFace.Interactable = isEnabled;
}
