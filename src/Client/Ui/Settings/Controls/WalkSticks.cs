namespace Client;

/// <summary>The movement joysticks. The player chooses between a fixed one and one that appears below the finger.</summary>
public sealed class WalkSticks : Component
{
    [Field] Stick mFixed = null!;
    [Field] Stick mFloating = null!;

    protected override void OnEnabled() => ShowChosenStick();

    public void ShowChosenStick()
    {
        bool isFixed = GameManager.GetInstance().ProfileManager.isFixedJoystick;
        mFixed.Node.Active = isFixed;
        mFloating.Node.Active = !isFixed;
        mFloating.Alpha = 0;
        // The floating joystick has no threshold, so it only reports that it is pressed and released.
        mFloating.Acted = act => mFloating.Alpha = act == StickAct.Pressed ? 1 : 0;
    }
}
