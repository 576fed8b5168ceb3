namespace QZ.Core.Maps;

/// <summary>A tile that shows the image of the first rule which its neighbours fulfil.</summary>
public class MapRuleTile : ChoosingTile
{
    public const int kThis = 1, kNotThis = 2;

    public sealed class Rule
    {
        /// <summary>Conditions for the tile's own cell and the eight around it, row by row from the upper left; 0 if any tile will do there.</summary>
        public List<int> neighbors = [];
        public Sprite? sprite;
    }

    [Field] public List<Rule> rules = [];

    public virtual bool RuleMatch(int neighbor, IMapTile? tile) => neighbor switch
    {
        kThis => tile == this,
        kNotThis => tile != this,
        _ => true,
    };

    public override Sprite? GetSprite(CellVector position, RoomLayer tilemap)
    {
        return rules.Find(rule => rule.neighbors.Index().All(Holds))?.sprite ?? sprite;

        bool Holds((int Index, int Item) condition)
        {
            int right = condition.Index % 3 - 1;
            int up = 1 - condition.Index / 3;
            var neighbour = position with { x = position.x + right, y = position.y + up };
            return RuleMatch(condition.Item, tilemap.GetTile(neighbour));
        }
    }
}
