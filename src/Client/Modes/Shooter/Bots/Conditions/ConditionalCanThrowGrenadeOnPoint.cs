using Client;

namespace Quorrels.AI;

/// <summary>Is the point strictly between his shortest and his farthest throw?</summary>
public sealed class ConditionalCanThrowGrenadeOnPoint : Conditional
{
    public SharedCharacterHandleThrowableWeapon sharedCharacterHandleThrowableWeapon = new();
    public SharedVariable<Vector2> dropPoint = new();

    protected override bool Holds => sharedCharacterHandleThrowableWeapon.Value.CanThrowOnPoint(dropPoint.Value);
}
