using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>The plan of the map as an open doll's house, for all screens that show where something is.</summary>
public sealed class DollsHouse : Component
{
    /// <summary>So much larger than its picture the plan is drawn.</summary>
    const float kSize = 2.3f;

    /// <summary>So far an icon may lie from its thing, in the units of the map.</summary>
    const float kAside = 10, kStep = 0.5f;
    const int kTurns = 16;

    /// <summary>So much worse is a covered name than an icon that lies over a wall.</summary>
    const float kClear = 4;

    /// <summary>An icon rather leaves its thing than lie over a wall, but not for the few units that a narrow room lacks.</summary>
    const float kInside = 2;

    /// <summary>Long names need smaller letters.</summary>
    const float kLetters = 20, kLeast = 17;

    /// <summary>My head on the plan and, with the arrow on it, how far up it reaches.</summary>
    const float kHead = 86, kHeadAndArrow = 146;

    static readonly Color spt_Red_BG = Color.Parse("#5A1230F2")!.Value, spt_Green_BG = Color.Parse("#12505AF2")!.Value;

    [Field] Image imgMapImage = null!;
    [Field] Sprite spriteM = null!, spriteJB = null!;
    [Field] Node mMansionRoomTEXT = null!, mJailBreakRoomTEXT = null!;
    [Field] Label mMapName = null!;

    /// <summary>My head on the plan, and the arrow on it.</summary>
    Box mMe;

    /// <summary>Lay on it what shows a place; its middle is 0,0.</summary>
    public Node Plan => imgMapImage.Node;

    /// <summary>What lies round the plan: devils look at it in another light.</summary>
    public static Color Backdrop => GameManager.GetInstance().GameData.GetMyPlayer() is { IsDevil: true } ? spt_Red_BG : spt_Green_BG;

    IEnumerable<Label> Names => (IsPrison ? mJailBreakRoomTEXT : mMansionRoomTEXT).GetAllBelow<Label>();

    static bool IsIsland => GameManager.GetInstance().GameData.Map == GameMap.SQUID_ISLAND;
    /// <summary>The island is drawn on the prison's plan.</summary>
    public static bool IsPrison => GameManager.GetInstance().GameData.Map is GameMap.PRISON or GameMap.SQUID_ISLAND;

    protected override void OnEnabled()
    {
        imgMapImage.Sprite = IsPrison ? spriteJB : spriteM;
        mMansionRoomTEXT.Active = !IsPrison;
        mJailBreakRoomTEXT.Active = IsPrison;
        mMapName.Text = ScriptLocalization.Format("MAP_NAME", ScriptLocalization.Get(GameManager.GetInstance().GameData.MapName));
        if (MapThings.Layout is not { } layout) return;
        foreach (var name in Names)
        {
            name.Term = layout.Rooms.First(room => $"Room{room.eRoomId}" == name.Node.Name).Name;
            if (!IsIsland) continue;
            name.Size = kLetters;
            name.MinSize = kLeast;
        }
    }

    /// <summary>The name of the room in which I stand goes above or below my head, wherever there is more floor and no other name.</summary>
    public void ShowMeAt(Vector2 world)
    {
        var foot = PlaceOf(world) - new Vector2(kHead) / 2;
        mMe = new Box(foot.X, foot.Y, kHead, kHeadAndArrow);
        var floor = FloorAt(world);
        foreach (var name in Names)
        {
            var letters = LettersOf(name);
            if (!letters.Overlaps(mMe)) continue;
            var below = letters with { Y = mMe.Y - letters.Height };
            var above = letters with { Y = mMe.Y + mMe.Height };
            var others = Names.Where(other => other != name).Select(LettersOf).ToList();
            name.Rect.Position = (Worth(below) >= Worth(above) ? below : above).Center;

            float Worth(Box place) => floor.Sum(place.AreaWith) - kClear * others.Sum(place.AreaWith);
        }
    }

    /// <summary>Where the icon of something lies: in the same room, beside me, the names and the other icons, and as near to its thing as that goes.</summary>
    /// <param name="others">The icons that lie on the plan already.</param>
    public Vector2 PlaceOfIcon(Vector2 world, float size, IEnumerable<Node> others) =>
        PlaceInRoom(world, size, [mMe, .. Names.Select(LettersOf), .. others.Select(icon => BoxAt(icon.Rect!.Position, icon.Rect.Size))]);

    /// <summary>The same on a plan without names.</summary>
    /// <param name="taken">What the icon should not cover.</param>
    public static Vector2 PlaceInRoom(Vector2 world, float size, List<Box> taken)
    {
        var thing = PlaceOf(world);
        var room = MapThings.RoomAt(world);
        var floor = FloorAt(world);
        return Around(world).Where(near => MapThings.RoomAt(near) == room).Select(PlaceOf).MinBy(place =>
        {
            var icon = BoxAt(place, new(size));
            return kInside * (kClear * taken.Sum(icon.AreaWith) - floor.Sum(icon.AreaWith)) / size + Vector2.Distance(place, thing);
        });
    }

    /// <summary>The place itself, and rings of others about it.</summary>
    static IEnumerable<Vector2> Around(Vector2 world)
    {
        yield return world;
        for (float away = kStep; away <= kAside; away += kStep)
            for (int turn = 0; turn < kTurns; turn++)
            {
                var (sin, cos) = MathF.SinCos(turn * MathF.Tau / kTurns - MathF.PI / 2);
                yield return world + new Vector2(cos, sin) * away;
            }
    }

    /// <summary>Where something of the world lies on the plan.</summary>
    public static Vector2 PlaceOf(Vector2 world)
    {
        var (factor, shift) = IsPrison ? (3.8f, new Vector2(-9, 39)) : (5.75f, new Vector2(15, 55));
        return (world * factor + shift) * kSize;
    }

    static List<Box> FloorAt(Vector2 world) => [.. (MapThings.RoomAt(world)?.Area ?? []).Select(part => BoxOf(part.Bounds))];

    static Box LettersOf(Label name)
    {
        float width = name.Rect.Size.X;
        return BoxAt(name.Rect.Position, new(MathF.Min(width, name.WantedWidth), name.HeightFor(width)));
    }

    static Box BoxOf(MapBox part)
    {
        var corner = PlaceOf(new(part.X, part.Y));
        var size = PlaceOf(new(part.Right, part.Top)) - corner;
        return new(corner.X, corner.Y, size.X, size.Y);
    }

    public static Box BoxAt(Vector2 middle, Vector2 size) => new(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
}
