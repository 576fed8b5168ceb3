using System.Collections;
using Protocol.Rooms;
using ThrowableWeaponSystem;

namespace Client;

/// <summary>Lets a character aim and throw grenades, and holds back the gun meanwhile. Also shows the throws that other clients report.</summary>
public sealed class CharacterHandleThrowableProjectileWeapon : WeaponHandler
{
    const float kWindUpTime = 0.25f;
    const string _ThrowableEquipParameterName = "isBombEquipped", _ThrowableThrowParameterName = "ThrowBomb";

    /// <summary>Seconds after a throw until the gun can be used again.</summary>
    [Field] float flipDelay = 2;
    [Field] Animator mArm = null!;
    ThrowableProjectileWeapon? _throwableProjectileWeapon;
    ArenaInput? _extendedInputManager;
    Facing _characterOrientation2D = null!;
    WeaponHandler _primaryWeaponHandler = null!;
    PWInputController mControls = null!;
    /// <summary>How the gun was aimed before the throw; null while no throw holds it back.</summary>
    (AimControl Control, bool Laser, bool Assist)? _cachedAimControl;
    bool _dragStarted;

    public ThrowableProjectileWeapon? CurrThrowableWeapon => _throwableProjectileWeapon;
    /// <summary>True while the player is aiming a throw.</summary>
    public bool IsAiming => _dragStarted;
    public bool HoldsBackGun => _cachedAimControl is not null;
    public override bool AbilityAuthorized => base.AbilityAuthorized && Character.Condition == CharacterCondition.Normal;

    static GameManager Game => GameManager.GetInstance();

    public override void Initialization()
    {
        base.Initialization();
        _throwableProjectileWeapon = CurrentWeapon as ThrowableProjectileWeapon;
        _extendedInputManager = Character.Input;
        Listen(on: true);
    }

    public override void ProcessAbility()
    {
        if (_dragStarted && !AbilityAuthorized) CancelThrow();
    }

    public override void UpdateAnimator() => mArm.Set(_ThrowableEquipParameterName, _dragStarted);

    public override void ResetAbility() => CancelThrow();

    public void OnProjectileInputStart()
    {
        if (_throwableProjectileWeapon is null || !AbilityAuthorized) return;
        _throwableProjectileWeapon.TogglePath(true);
        // Right after a throw, the gun is still disabled. Its settings from before are saved already, and must not be overwritten.
        if (_cachedAimControl is null)
        {
            AimControl control = mControls.Weapon.Aim?.Control ?? AimControl.SecondaryThenPrimaryMovement;
            _cachedAimControl = (control, _primaryWeaponHandler.Laser, _primaryWeaponHandler.AimAssist);
        }
        _primaryWeaponHandler.ShootStop();
        _primaryWeaponHandler.AimAssist = false;
        _primaryWeaponHandler.Laser = false;
        _primaryWeaponHandler.Permitted = false;
        // GiveGunBack needn't switch auto-aim on again, since the next touch of the aim joystick does.
        mControls.ToggleAutoAim(false);
        if (mControls.Weapon.Aim is { } aim) aim.Control = AimControl.Script;
        _dragStarted = true;
    }

    public void OnProjectileAimInput(Vector2 input)
    {
        if (!_dragStarted) return;
        if (input != Vector2.Zero && mControls.Weapon.Aim is { } aim) aim.CurrentAim = input;
        _throwableProjectileWeapon?.VisualizePath(input);
    }

    public void OnProjectileInputReleased(Vector2 input)
    {
        if (_dragStarted) Throw(input);
        // Each release starts a timer of its own, even without a throw. If the gun is back by then, GiveGunBack does nothing.
        Run(DealyedCoroutineCall(flipDelay, GiveGunBackUnlessAiming));
    }

    public IEnumerator DealyedCoroutineCall(float seconds, Action? callback)
    {
        yield return Wait.Seconds(seconds);
        callback?.Invoke();
    }

    public void SimulateProjectileThrow(Vector2 throwInput)
    {
        // The grenade will fly along this path.
        _throwableProjectileWeapon?.VisualizePathExplicitly(throwInput);
        Spawn();
    }

    public void SimulateRandomInput() => SimulateProjectileThrow(new Vector2(App.Random.NextSingle(), App.Random.NextSingle()) * 2 - Vector2.One);

    /// <param name="onThrow">Called with the joystick input that would give the same throw, and the id of the thrower.</param>
    public void ThrowProjectileOnPoint(Vector2 point, Action<Vector2, string>? onThrow)
    {
        if (_throwableProjectileWeapon is null || !AbilityAuthorized) return;
        var input = _throwableProjectileWeapon.VisualizePathToDropPoint(point);
        Swing(input);
        Spawn();
        onThrow?.Invoke(input, Character.PlayerId);
    }

    /// <summary>Throws at a point and reports it to the room. For bots, and for the local player on autopilot.</summary>
    public void ThrowOnPoint(Vector2 point)
    {
        ThrowProjectileOnPoint(point, Report);

        void Report(Vector2 input, string throwerId)
        {
            string? botId = mControls.Player.IsBot() ? throwerId : null;
            Game.SFS.SendThrowGrenadeAction(input, botId);
        }
    }

    public bool CanThrowOnPoint(Vector2 point) => _throwableProjectileWeapon?.CanThrowOnDropPoint(point) ?? false;

    public void ListenToEvents(string sender, CoreEvent? gameEvent)
    {
        if (gameEvent is not GrenadeThrowEvent { GrenadeThrow: { } thrown } || thrown.PlayerId != Character.PlayerId) return;
        if (Game.GameData.State.GetActorPlayer(thrown.PlayerId) is not { } thrower || thrower.IsPlayedHere()) return;
        mControls.grenadePowerupSlot?.RemoveFromSlot();
        // Despite its name, Pos is the joystick input of the throw.
        Vector2 input = thrown.Pos;
        Swing(input);
        SimulateProjectileThrow(input);
    }

    protected override void OnCreated()
    {
        mControls = Character.Node.Get<PWInputController>()!;
        _characterOrientation2D = Character.FindAbility<Facing>()!;
        // This component is a weapon handler, too, but the template has the gun's handler before it.
        _primaryWeaponHandler = Character.FindAbility<WeaponHandler>()!;
    }

    protected override void OnEnabled()
    {
        Game.RaiseEvent += ListenToEvents;
        Listen(on: true);
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= ListenToEvents;
        Listen(on: false);
    }

    void Listen(bool on)
    {
        if (_extendedInputManager is not { } input) return;
        input.AimStarted -= OnProjectileInputStart;
        input.AimInput -= OnProjectileAimInput;
        input.AimReleased -= OnProjectileInputReleased;
        input.AimCancelled -= CancelThrow;
        if (!on) return;
        input.AimStarted += OnProjectileInputStart;
        input.AimInput += OnProjectileAimInput;
        input.AimReleased += OnProjectileInputReleased;
        input.AimCancelled += CancelThrow;
    }

    void Throw(Vector2 input)
    {
        _dragStarted = false;
        if (!mControls.IsOffline) Game.SFS.SendThrowGrenadeAction(input, aiActorId: null);
        Swing(input);
        Run(DealyedCoroutineCall(kWindUpTime, () => SimulateProjectileThrow(input)));
    }

    void Swing(Vector2 input)
    {
        _characterOrientation2D.FacesRight = input.X >= 0;
        mArm.Trigger(_ThrowableThrowParameterName);
    }

    void Spawn()
    {
        if (_throwableProjectileWeapon is not { } weapon) return;
        weapon.SpawnProjectile(weapon.Node.WorldPosition, projectileIndex: 0, totalProjectiles: 1, triggerObjectActivation: true);
        // Resets the path. Otherwise it would appear again as soon as the player begins to aim the next throw.
        weapon.VisualizePathExplicitly(Vector2.Zero);
        // The player may be aiming the next throw already.
        weapon.TogglePath(_dragStarted);
    }

    void CancelThrow()
    {
        _dragStarted = false;
        _throwableProjectileWeapon?.TogglePath(false);
        GiveGunBack();
    }

    void GiveGunBackUnlessAiming()
    {
        if (!_dragStarted) GiveGunBack();
    }

    /// <summary>Lets the gun be used as before the throw. Does nothing if no throw holds it back.</summary>
    void GiveGunBack()
    {
        if (_cachedAimControl is not { } before) return;
        _cachedAimControl = null;
        _primaryWeaponHandler.Permitted = Character.Condition is not (CharacterCondition.Down or CharacterCondition.Revive);
        _primaryWeaponHandler.Laser = before.Laser;
        _primaryWeaponHandler.AimAssist = before.Assist;
        if (mControls.Weapon.Aim is { } aim) aim.Control = before.Control;
    }
}
