namespace QZ.Core.Maps;

/// <summary>A rule tile whose rules can also require a neighbour of the same group.</summary>
public sealed class SiblingTile : MapRuleTile
{
    public static class Neighbor
    {
        public const int Sibing = 3;
    }

    [Field] public int siblingGroup;

    public override bool RuleMatch(int neighbor, IMapTile? tile) =>
        neighbor == Neighbor.Sibing ? tile is SiblingTile other && other.siblingGroup == siblingGroup : base.RuleMatch(neighbor, tile);
}
