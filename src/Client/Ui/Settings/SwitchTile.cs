/*
 * Init sets the tile's label, state and handler, and a click flips the inner toggle, redraws the
 * tile and reports the new state.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>A tile that works as a switch. It is dark while off, with a translucent image.</summary>
public sealed class SwitchTile : Component
{
    const float kOffAlpha = 0.55f;

    [Field] Panel mFace = null!;
    [Field] Image mPicture = null!;
    [Field] Label mName = null!;
    [Field] Toggle mSwitch = null!;
    [Field] string mTerm = "";

    /// <summary>
    /// Holds one handler, which the next Init replaces. Before the first Init it is null, and a
    /// click only changes the look.
    /// </summary>
    Action<bool>? mChanged;

    public bool IsOn => mSwitch.IsOn;

    public void Init(bool isOn, Action<bool> onChanged)
    {
        mChanged = onChanged;
        mName.Text = ScriptLocalization.Get(mTerm).ToUpperInvariant();
        mSwitch.SetSilently(isOn);
        Show();
    }

    protected override void OnPointerClick(Pointer p)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        mSwitch.IsOn = !mSwitch.IsOn;
        Show();
        mChanged?.Invoke(mSwitch.IsOn);
    }

    /// <summary>
    /// Reads the toggle, so it must run after each change of it.
    /// </summary>
    void Show()
    {
        mFace.Style = IsOn ? "menu" : "tile-off";
        float alpha = IsOn ? 1 : kOffAlpha;
        mPicture.Alpha = alpha;
        mName.Alpha = alpha;
    }
}
