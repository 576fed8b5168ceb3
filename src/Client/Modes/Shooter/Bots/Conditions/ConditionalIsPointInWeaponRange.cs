using Client;

namespace Quorrels.AI;

/// <summary>Whether the distance to the point is less than the given share of the weapon's range.</summary>
public sealed class ConditionalIsPointInWeaponRange : ConditionalAboutPlayer
{
    public SharedVariable<Vector2> pointToCheckFor = new();
    public float share = 1;

    protected override bool HoldsFor(PWInputController who) =>
        Vector2.Distance(who.Node.WorldPosition, pointToCheckFor.Value) < who.GetWeaponConfigurator()?.BulletRange * share;
}
