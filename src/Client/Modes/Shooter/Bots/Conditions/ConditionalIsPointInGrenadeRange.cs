using Client;

namespace Quorrels.AI;

/// <summary>
/// Whether the point is neither too near nor too far for a throw. Unlike <see cref="ConditionalCanThrowGrenadeOnPoint"/>, the limits are included.
/// </summary>
public sealed class ConditionalIsPointInGrenadeRange : Conditional
{
    public SharedCharacterHandleThrowableWeapon sharedCharacterHandleThrowableWeapon = new();
    public SharedVariable<Vector2> pointToCheckFor = new();

    protected override bool Holds
    {
        get
        {
            if (sharedCharacterHandleThrowableWeapon.Value is not { CurrThrowableWeapon: { } grenade } hand) return false;
            var path = grenade.GetProjectileConfigData();
            float distance = Vector2.Distance(hand.Node.WorldPosition, pointToCheckFor.Value);
            return distance >= path.MinimumRange && distance <= path.MaximumRange;
        }
    }
}
