/*
 * Shows and flips a boolean that its owner keeps: Init supplies the functions to read and write
 * it, and the value is read anew each time. A tap writes the opposite, then draws what was read
 * back, so a refused change shows correctly. Taps before Init do nothing.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>A switch with the word ON or OFF beside its handle.</summary>
public sealed class MuteSwitch : Component
{
    const float kMoveTime = 0.3f, kOnX = 64, kOffX = -64;

    [Field] Panel mBase = null!;
    [Field] Node mKnob = null!;
    [Field] Label mWord = null!;

    Func<bool> mRead = () => false;
    Action<bool>? mWrite;
    Tween? mMoving;

    float KnobX => mRead() ? kOnX : kOffX;

    public void Init(Func<bool> read, Action<bool> write)
    {
        mRead = read;
        mWrite = write;
        mMoving?.Stop();
        Show();
        mKnob.Rect!.Position = new(KnobX, 0);
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (mWrite == null) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        mWrite(!mRead());
        Show();
        mMoving?.Stop();
        mMoving = mKnob.Rect!.SlideTo(KnobX, 0, kMoveTime);
    }

    void Show()
    {
        bool isOn = mRead();
        mBase.Style = isOn ? "toggle-on" : "toggle-off";
        mWord.Text = ScriptLocalization.Get(isOn ? "ON" : "OFF");
        // Opposite the knob at half its distance: -32 when on, 32 when off.
        mWord.Rect.Position = new(-KnobX / 2, 0);
        mWord.Alpha = isOn ? 1 : 0.7f;
    }
}
