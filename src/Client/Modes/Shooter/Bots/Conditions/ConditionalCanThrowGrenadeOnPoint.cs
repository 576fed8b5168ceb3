using Client;

namespace Quorrels.AI;

/// <summary>Whether the point is strictly between the shortest and the longest throw.</summary>
public sealed class ConditionalCanThrowGrenadeOnPoint : Conditional
{
    public SharedCharacterHandleThrowableWeapon sharedCharacterHandleThrowableWeapon = new();
    public SharedVariable<Vector2> dropPoint = new();

    protected override bool Holds => sharedCharacterHandleThrowableWeapon.Value.CanThrowOnPoint(dropPoint.Value);
}
