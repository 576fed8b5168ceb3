using Protocol.Rooms;

namespace Client;

/// <summary>The plan of the map as an open doll's house, for all screens that show where something is.</summary>
public sealed class DollsHouse : Component
{
    /// <summary>So much larger than its picture the plan is drawn.</summary>
    const float kSize = 2.3f;

    [Field] Image mPlan = null!;
    [Field] Node mMansion = null!, mPrison = null!;
    [Field] Label mMapName = null!;

    /// <summary>Lay on it what shows a place; its middle is 0,0.</summary>
    public Node Plan => mPlan.Node;

    static bool IsPrison => GameManager.GetInstance().GameData.Map is GameMap.PRISON or GameMap.SQUID_ISLAND;

    protected override void OnEnabled()
    {
        mPlan.Sprite = Content.Get<Sprite>(IsPrison ? "prison/minimap" : "plan_mansion");
        (mMansion.Active, mPrison.Active) = (!IsPrison, IsPrison);
        mMapName.Text = ScriptLocalization.Format("MAP_NAME", ScriptLocalization.Get(IsPrison ? "PRISON" : "MANSION"));
    }

    /// <summary>The same for an icon: what would cover the name of a room moves down below it.</summary>
    public Vector2 PlaceOfIcon(Vector2 world, float size)
    {
        var place = PlaceOf(world);
        foreach (var name in mPlan.Node.GetAllBelow<Label>())
        {
            var room = (name.Rect.Size + new Vector2(size)) / 2;
            var away = place - name.Rect.Position;
            if (MathF.Abs(away.X) < room.X && MathF.Abs(away.Y) < room.Y) place.Y = name.Rect.Position.Y - room.Y;
        }
        return place;
    }

    /// <summary>Where something of the world lies on the plan.</summary>
    public static Vector2 PlaceOf(Vector2 world)
    {
        var (factor, shift) = IsPrison ? (3.8f, new Vector2(-9, 39)) : (5.75f, new Vector2(15, 55));
        return (world * factor + shift) * kSize;
    }
}
