using Client;

namespace Quorrels.AI;

/// <summary>Whether the point is within a share of the range of the character's weapon.</summary>
public sealed class ConditionalIsPointInWeaponRange : ConditionalAboutPlayer
{
    public SharedVariable<Vector2> pointToCheckFor = new();
    public float share = 1;

    protected override bool HoldsFor(PWInputController who) =>
        Vector2.Distance(who.Node.WorldPosition, pointToCheckFor.Value) < who.GetWeaponConfigurator()?.BulletRange * share;
}
