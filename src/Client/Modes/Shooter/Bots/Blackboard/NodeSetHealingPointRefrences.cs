using Client;

namespace Quorrels.AI;

/// <summary>Lists the bushes in which characters heal.</summary>
public sealed class NodeSetHealingPointRefrences : TreeTask
{
    public SharedVector2List healingPointPositionList = new();

    public override void OnStart() =>
        healingPointPositionList.Value = [.. Scenes.FindAll<PWBehindHidingScript>().Where(bush => bush.IsHealingSpot).Select(MiddleOf)];

    static Vector2 MiddleOf(Component bush) =>
        bush.Node.Get<Collider>()?.Bounds is { } area ? new(area.X + area.Width / 2, area.Y + area.Height / 2) : bush.Node.WorldPosition;
}
