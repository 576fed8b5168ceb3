using Client;
using PowerUpSlotSystem;

namespace ThrowableWeaponSystem;

/// <summary>
/// Aims a grenade: drag its button, or hold its key and point with the mouse. Letting go throws it, unless the joystick is back in the centre.
/// </summary>
public sealed class ThrowableJoystickController : Component
{
    const float kDeadZone = 0.18f, kDimmedAlpha = 0.3f;

    [Field] Stick mStick = null!;
    [Field] string mKey = "";
    [Field] FadeGroup _joystickCanvasGroup = null!;
    [Field] FadeGroup _joystickParentCanvasGroup = null!;
    [Field] List<FadeGroup> _canvasGroupsToDisableOnInteractionWithJoystick = [];
    [Field] GrenadePowerUpSlotButton? _grenadePowerUpSlotButton;
    [Field] TDMPowerUpButtonController? _tdmPowerUpButtonController;
    Camera? _targetCamera;
    Vector2 mValue;
    bool mIsHeld, mByKey;

    static PWInputController? Mine
    {
        get
        {
            PWInputController? mine = MyPumbleWarsManager.Instance?.MainPlayerInputController;
            return mine.IsAlive() ? mine : null;
        }
    }

    /// <summary>Hides the joystick if <paramref name="isActive"/> is false. Never shows it, since that depends on whether a grenade is ready.</summary>
    public void EnableJoystick(bool isActive)
    {
        if (!isActive) Node.Active = false;
    }

    public void OnPointerDown()
    {
        mIsHeld = true;
        _joystickCanvasGroup.Alpha = 1;
    }

    public void OnPointerUp()
    {
        mIsHeld = mByKey = false;
        _joystickCanvasGroup.Alpha = 0;
        DimOthers(false);
        _tdmPowerUpButtonController?.ShowPowerButtonIcon();
    }

    public void OnAimStart()
    {
        _tdmPowerUpButtonController?.HidePowerButtonIcon();
        DimOthers(true);
    }

    public void OnAim(Vector2 value) => Mine?.Character.Input?.SetConsumableAim(value);

    public void OnJoystickValueUpdate(Vector2 value)
    {
        if (!mIsHeld || Mine?.Character.Input is not { } input) return;
        if (mValue == Vector2.Zero && value != Vector2.Zero)
        {
            OnAimStart();
            // The character takes the first value only as the sign that the player begins to aim, so it gets the value again below.
            OnAim(value);
        }
        mValue = value;
        input.SetConsumableAim(value);
    }

    /// <summary>Called when the player lets go. Throws, unless the joystick is back in the centre or the character has stopped aiming.</summary>
    public void OnThrow()
    {
        if (!mIsHeld) return;
        bool throws = mValue != Vector2.Zero && Mine?.Thrower is { IsAiming: true };
        if (!throws)
        {
            CancelThrow();
            return;
        }
        Release();
        Node.Active = false;
        _grenadePowerUpSlotButton?.Activate();
        _tdmPowerUpButtonController?.SimulateActivatePoweup();
    }

    protected override void OnCreated()
    {
        mStick.Acted += OnActed;
        mStick.Moved += value => OnJoystickValueUpdate(BeyondDeadZone(value));
    }

    protected override void OnEnabled()
    {
        _joystickParentCanvasGroup.Alpha = 1;
        _joystickParentCanvasGroup.Touchable = true;
        _joystickCanvasGroup.Alpha = 0;
        _targetCamera = Camera.Main;
        mStick.Center();
        App.Focused += OnFocused;
    }

    protected override void OnDisabled()
    {
        App.Focused -= OnFocused;
        CancelThrow();
    }

    void OnFocused(bool hasFocus)
    {
        if (!hasFocus) CancelThrow();
    }

    /// <summary>Stops aiming without a throw. Does nothing if the joystick isn't held, for example because the grenade has just been thrown.</summary>
    void CancelThrow()
    {
        if (!mIsHeld) return;
        // A joystick that is released in its centre throws nothing.
        OnJoystickValueUpdate(Vector2.Zero);
        Release();
    }

    void Release()
    {
        mValue = Vector2.Zero;
        OnPointerUp();
        Mine?.Character.Input?.SetAimInputReleased();
    }

    protected override void OnFrame()
    {
        if (!mIsHeld && GameKeys.WentDown(mKey)) mIsHeld = mByKey = true;
        if (!mByKey) return;
        if (GameKeys.AreCovered)
        {
            // A player who opens the settings while aiming doesn't want to throw.
            CancelThrow();
            return;
        }
        if (Mine?.Thrower?.CurrThrowableWeapon is { } weapon && _targetCamera.IsAlive())
            OnJoystickValueUpdate(weapon.InputFor(_targetCamera.ToWorld(Pointer.Main.Position)));
        if (!Keys.IsDown(mKey)) OnThrow();
    }

    void OnActed(StickAct act)
    {
        if (act == StickAct.Pressed) OnPointerDown();
        // A joystick that is hidden stops, too, but then OnDisabled cancels the throw.
        else if (act == StickAct.Stopped && Node.IsActive) OnThrow();
    }

    /// <summary>Converts a joystick value so that it begins at 0 where the dead zone ends.</summary>
    static Vector2 BeyondDeadZone(Vector2 value)
    {
        float strength = value.Length();
        if (strength <= kDeadZone) return Vector2.Zero;
        return Vector2.Normalize(value) * (strength - kDeadZone) / (1 - kDeadZone);
    }

    void DimOthers(bool dimmed)
    {
        foreach (var group in _canvasGroupsToDisableOnInteractionWithJoystick)
        {
            group.Alpha = dimmed ? kDimmedAlpha : 1;
            group.Touchable = !dimmed;
        }
    }
}
