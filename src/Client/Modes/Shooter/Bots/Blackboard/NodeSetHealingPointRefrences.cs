/*
 * Collects the middle of the healing bushes anew each time the task starts.
 */
using Client;

namespace Quorrels.AI;

/// <summary>Lists the bushes in which characters heal.</summary>
public sealed class NodeSetHealingPointRefrences : TreeTask
{
    public SharedVector2List healingPointPositionList = new();

    public override void OnStart() =>
        healingPointPositionList.Value = [.. Scenes.FindAll<PWBehindHidingScript>().Where(bush => bush.IsHealingSpot).Select(MiddleOf)];

    static Vector2 MiddleOf(Component bush)
    {
        // Without a collider to measure, the node's own position has to do.
        if (bush.Node.Get<Collider>()?.Bounds is not { } area) return bush.Node.WorldPosition;
        // X and Y are a corner of the area: with X 2 and width 4, the middle is at 4.
        return new(area.X + area.Width / 2, area.Y + area.Height / 2);
    }
}
