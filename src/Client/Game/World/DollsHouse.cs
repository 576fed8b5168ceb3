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
    const float kClear = 6;

    /// <summary>So much worse are two names on each other than one that lies over a wall.</summary>
    const float kUnread = 40;

    /// <summary>An icon rather leaves its thing than lie over a wall, but not for the few units that a narrow room lacks.</summary>
    const float kInside = 2;

    /// <summary>Long names need smaller letters.</summary>
    const float kLeast = 17;

    /// <summary>My head on the plan and, with the arrow on it, how far up it reaches.</summary>
    const float kHead = 86, kHeadAndArrow = 146;

    /// <summary>So far a name slides along a side of my head, in lengths of that name or head; where it is now comes first.</summary>
    static readonly float[] sAlong = [0, 0.25f, -0.25f, 0.5f, -0.5f, 0.75f, -0.75f];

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
            var room = layout.Rooms.First(room => $"Room{room.eRoomId}" == name.Node.Name);
            name.Term = room.Name;
            FitInto([.. room.Area.Select(part => BoxOf(part.Bounds))], name);
        }
    }

    /// <summary>Within the walls of that part of the room in which the name stands, or is nearest to; it takes more lines rather than small letters.</summary>
    static void FitInto(List<Box> floor, Label name)
    {
        if (floor.Count == 0) return;
        var place = name.Rect.Position;
        var part = floor.MinBy(part => Vector2.Distance(Vector2.Clamp(place, part.Low, part.High), place));
        float widest = WidestWord(name) / name.Size, width = MathF.Max(MathF.Min(name.Rect.Size.X, part.Width), MathF.Ceiling(widest * kLeast));
        for (float size = name.Size; size >= kLeast; size--)
        {
            name.Size = name.MinSize = size;
            if (widest * size <= width && name.HeightFor(width) <= part.Height) break;
        }
        name.Rect.Size = new(width, name.HeightFor(width));
        name.Rect.Position = Inside(BoxAt(place, name.Rect.Size), part).Center;
    }

    static float WidestWord(Label name)
    {
        string term = name.Term;
        float widest = 0;
        foreach (string word in name.Text.Split(' '))
        {
            name.Text = word;
            widest = MathF.Max(widest, name.WantedWidth);
        }
        name.Term = term;
        return widest;
    }

    /// <summary>As far as there is room for it.</summary>
    static Box Inside(Box sign, Box floor) => sign with
    {
        X = Math.Clamp(sign.X, floor.X, MathF.Max(floor.X, floor.High.X - sign.Width)),
        Y = Math.Clamp(sign.Y, floor.Y, MathF.Max(floor.Y, floor.High.Y - sign.Height)),
    };

    /// <summary>The name of the room in which I stand goes to that side of my head where there is more floor and no other name.</summary>
    public void ShowMeAt(Vector2 world)
    {
        var foot = PlaceOf(world) - new Vector2(kHead) / 2;
        mMe = new Box(foot.X, foot.Y, kHead, kHeadAndArrow);
        var floor = FloorAt(world);
        foreach (var name in Names)
        {
            var letters = LettersOf(name);
            if (!letters.Overlaps(mMe)) continue;
            var others = Names.Where(other => other != name).Select(LettersOf).ToList();
            name.Rect.Position = Beside(letters).MaxBy(Worth).Center;

            float Worth(Box place) => floor.Sum(place.AreaWith) - kUnread * others.Sum(place.AreaWith);
        }
    }

    /// <summary>Below and above my head, then left and right of it, each also farther along that side.</summary>
    IEnumerable<Box> Beside(Box letters)
    {
        foreach (float along in sAlong)
        {
            yield return letters with { X = letters.X + along * letters.Width, Y = mMe.Y - letters.Height };
            yield return letters with { X = letters.X + along * letters.Width, Y = mMe.High.Y };
            yield return letters with { X = mMe.X - letters.Width, Y = letters.Y + along * mMe.Height };
            yield return letters with { X = mMe.High.X, Y = letters.Y + along * mMe.Height };
        }
    }

    /// <summary>Where the icon of something lies: in the same room, beside me, the names and the other icons, and as near to its thing as that goes.</summary>
    /// <param name="others">The icons that lie on the plan already.</param>
    public Vector2 PlaceOfIcon(Vector2 world, Vector2 size, IEnumerable<Node> others) =>
        PlaceInRoom(world, size, [mMe, .. Names.Select(LettersOf), .. others.Select(icon => BoxAt(icon.Rect!.Position, icon.Rect.Size * icon.Scale))]);

    /// <summary>The same on a plan without names.</summary>
    /// <param name="taken">What the icon should not cover.</param>
    public static Vector2 PlaceInRoom(Vector2 world, Vector2 size, List<Box> taken)
    {
        var thing = PlaceOf(world);
        var room = MapThings.RoomAt(world);
        var floor = FloorAt(world);
        return Around(world).Where(near => MapThings.RoomAt(near) == room).Select(PlaceOf).MinBy(place =>
        {
            var icon = BoxAt(place, size);
            return kInside * (kClear * taken.Sum(icon.AreaWith) - floor.Sum(icon.AreaWith)) / size.Y + Vector2.Distance(place, thing);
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
        var (factor, shift) = IsPrison ? (4.408f, new Vector2(-10.4f, 47.4f)) : (5.75f, new Vector2(15, 55));
        return (world * factor + shift) * kSize;
    }

    static List<Box> FloorAt(Vector2 world) => [.. (MapThings.RoomAt(world)?.Area ?? []).Select(part => BoxOf(part.Bounds))];

    /// <summary>What a name covers.</summary>
    internal static Box LettersOf(Label name)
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
