namespace Engine;

/// <summary>A switch that is on or off.</summary>
public class Toggle : Graphic
{
    const float kMoveTime = 0.12f;

    bool mIsOn;
    ToggleGroup? mGroup;
    Node? mOnLook;
    Tween? mMoving;

    public bool IsOn { get => mIsOn; set => Set(value, false); }
    public bool Interactable { get; set; } = true;

    /// <summary>Shown only while it is on; without one it draws a switch.</summary>
    public Node? OnLook { get => mOnLook; set { mOnLook = value; ShowState(false); } }

    public ToggleGroup? Group
    {
        get => mGroup;
        set
        {
            if (mGroup == value) return;
            mGroup?.Leave(this);
            mGroup = value;
            mGroup?.Join(this);
        }
    }

    public Action<bool>? Changed { get; set; }

    public void SetSilently(bool on) => Set(on, true);

    internal override bool IsShown => true;

    /// <summary>Where the knob is: 0 off, 1 on.</summary>
    internal float KnobShare { get; private set; }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        ShowState(false);
    }

    internal override void Freed()
    {
        base.Freed();
        mGroup?.Leave(this);
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (!Interactable || !FadeGroup.IsInteractable(Node)) return;
        if (mIsOn && mGroup is { AllowNone: false }) return;
        IsOn = !mIsOn;
    }

    void Set(bool on, bool silently)
    {
        if (mIsOn == on) return;
        mIsOn = on;
        ShowState(true);
        if (on) mGroup?.Choose(this, silently);
        if (!silently) Safely.Call(Changed, on);
    }

    void ShowState(bool moves)
    {
        if (mOnLook.IsAlive()) mOnLook.Active = mIsOn;
        mMoving?.Stop();
        var goal = mIsOn ? 1 : 0;
        if (moves && Node is { IsActive: true }) mMoving = Tween.Value(this, KnobShare, goal, kMoveTime, share => KnobShare = share).InAppTime();
        else KnobShare = goal;
    }
}
