namespace QZ.Core.Maps;

/// <summary>A tile that shows the image of the first rule which its neighbours fulfil.</summary>
public class MapRuleTile : ChoosingTile
{
    public const int kThis = 1, kNotThis = 2;

    public sealed class Rule
    {
        /// <summary>Nine conditions, row by row from the upper left; 0 if any tile will do.</summary>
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

    public override Sprite? GetSprite(CellVector position, RoomLayer tilemap) => rules.Find(rule => rule.neighbors.Index().All(asked =>
        RuleMatch(asked.Item,
            tilemap.GetTile(position with { x = position.x + asked.Index % 3 - 1, y = position.y + 1 - asked.Index / 3 }))))?.sprite ?? sprite;
}
