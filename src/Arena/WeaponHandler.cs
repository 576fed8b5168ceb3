/*
 * Holds the current weapon of a character together with the settings for laser, aim assist and
 * turning. Other code follows changes through the callbacks WeaponChanged and AmmoUpdated, which
 * may be null.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class WeaponHandler : Ability
{
    public Weapon? CurrentWeapon { get; private set; }
    public Template? InitialWeapon { get; set; }
    public Node Attachment { get; set; } = null!;
    public Action? WeaponChanged { get; set; }
    public Action<string, int>? AmmoUpdated { get; set; }
    public void ChangeWeapon(Template? weapon, string id) => throw new NotImplementedException();
    /// <summary>
    /// AutoAim calls this in each frame in which it has a target and Shoots is set, so calls repeat
    /// without a ShootStop between them.
    /// </summary>
    public void ShootStart() => throw new NotImplementedException();
    public void ShootStop() => throw new NotImplementedException();
    public void Reload() => throw new NotImplementedException();
    public void Align(ConeOfVision cone) => throw new NotImplementedException();
    public bool Laser { get; set; }
    public bool AimAssist { get; set; }
    public float AssistAngle { get; set; }
    public float AssistMinSensitivity { get; set; }
    public float AimRotationSpeed { get; set; }
    public float AimSensitivity { get; set; }
    public float AimAcceleration { get; set; }
}
