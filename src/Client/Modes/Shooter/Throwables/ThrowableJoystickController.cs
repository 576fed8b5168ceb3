using Client;
using PowerUpSlotSystem;

namespace ThrowableWeaponSystem;

/// <summary>Aims a grenade: drag its button, or hold its key and point with the mouse. Letting go throws, unless the stick is back in the middle.</summary>
public sealed class ThrowableJoystickController : Component
{
    const float kMiddle = 0.18f, kDimmed = 0.3f;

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

    static PWInputController? Mine => MyPumbleWarsManager.Instance?.MainPlayerInputController is { } mine && mine.IsAlive() ? mine : null;

    /// <summary>It is only ever switched on by a grenade that is ready.</summary>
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

    /// <summary>The first value only begins the gesture.</summary>
    public void OnAim(Vector2 value) => Mine?.Character.Input?.SetConsumableAim(value);

    public void OnJoystickValueUpdate(Vector2 value)
    {
        if (!mIsHeld || Mine?.Character.Input is not { } input) return;
        if (mValue == Vector2.Zero && value != Vector2.Zero)
        {
            OnAimStart();
            OnAim(value);
        }
        input.SetConsumableAim(mValue = value);
    }

    public void OnThrow()
    {
        if (!mIsHeld) return;
        bool throws = mValue != Vector2.Zero && Mine?.Thrower is { IsAiming: true };
        if (!throws) OnJoystickValueUpdate(Vector2.Zero);
        mValue = Vector2.Zero;
        OnPointerUp();
        Mine?.Character.Input?.SetAimInputReleased();
        if (!throws) return;
        Node.Active = false;
        _grenadePowerUpSlotButton?.Activate();
        _tdmPowerUpButtonController?.SimulateActivatePoweup();
    }

    protected override void OnCreated()
    {
        mStick.Acted += OnActed;
        mStick.Moved += value => OnJoystickValueUpdate(BeyondTheMiddle(value));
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
        OnFocused(false);
    }

    /// <summary>Hidden in the middle of a gesture, or with another window in front, nothing is thrown.</summary>
    void OnFocused(bool hasFocus)
    {
        if (hasFocus) return;
        OnJoystickValueUpdate(Vector2.Zero);
        OnThrow();
    }

    protected override void OnFrame()
    {
        if (!mIsHeld && GameKeys.WentDown(mKey)) mIsHeld = mByKey = true;
        if (!mByKey) return;
        // whoever opens the settings in the middle of it has thought better of it
        if (GameKeys.AreCovered) OnJoystickValueUpdate(Vector2.Zero);
        else if (Mine?.Thrower?.CurrThrowableWeapon is { } weapon && _targetCamera.IsAlive())
            OnJoystickValueUpdate(weapon.InputFor(_targetCamera.ToWorld(Pointer.Main.Position)));
        if (GameKeys.AreCovered || !Keys.IsDown(mKey)) OnThrow();
    }

    void OnActed(StickAct act)
    {
        if (act == StickAct.Pressed) OnPointerDown();
        else if (act == StickAct.Stopped && Node.IsActive) OnThrow();
    }

    static Vector2 BeyondTheMiddle(Vector2 value) =>
        value.Length() <= kMiddle ? Vector2.Zero : Vector2.Normalize(value) * (value.Length() - kMiddle) / (1 - kMiddle);

    void DimOthers(bool dimmed)
    {
        foreach (var group in _canvasGroupsToDisableOnInteractionWithJoystick) (group.Alpha, group.Touchable) = (dimmed ? kDimmed : 1, !dimmed);
    }
}
