using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>The large map of the house or the prison, with the names of the rooms. Also converts positions in the world to positions on the map.</summary>
public sealed class DollsHouse : Component
{
    /// <summary>Scale of the map's image.</summary>
    internal const float kMapScale = 2.3f;

    /// <summary>Largest distance between an icon and its object, and the step between the distances that are tried, in units of the world.</summary>
    const float kMaxDistance = 10, kStep = 0.5f;
    const int kDirections = 16;

    /// <summary>How much worse it is for an icon to cover a name or another icon than to extend beyond its room.</summary>
    const float kCoverWeight = 6;

    /// <summary>How much worse it is for a name to cover another name than to extend beyond its room.</summary>
    const float kOverlapWeight = 40;

    /// <summary>How much a good place in the room counts for an icon, compared with a short distance from its object.</summary>
    const float kRoomWeight = 2;

    /// <summary>Smallest font size for the name of a room.</summary>
    const float kMinFontSize = 17;

    /// <summary>Size of the player's head on the map, and its height including the arrow above it.</summary>
    const float kHeadSize = 86, kHeadAndArrowHeight = 146;

    /// <summary>Shifts of a name along the player's head that are tried, in this order, as shares of the name's width or the head's height.</summary>
    static readonly float[] sShifts = [0, 0.25f, -0.25f, 0.5f, -0.5f, 0.75f, -0.75f];

    static readonly Color spt_Red_BG = Color.Parse("#5A1230F2")!.Value, spt_Green_BG = Color.Parse("#12505AF2")!.Value;

    [Field] Image imgMapImage = null!;
    [Field] Sprite spriteM = null!, spriteJB = null!;
    [Field] Node mMansionRoomTEXT = null!, mJailBreakRoomTEXT = null!;
    [Field] Label mMapName = null!;

    /// <summary>Area of the player's head on the map, including the arrow above it.</summary>
    Box mHead;

    /// <summary>Parent node for icons. Its middle is at 0,0.</summary>
    public Node Plan => imgMapImage.Node;

    /// <summary>Colour around the map: dark red for devils, seekers, cops and guards, dark green for everybody else.</summary>
    public static Color Backdrop => GameManager.GetInstance().GameData.GetMyPlayer() is { IsDevil: true } ? spt_Red_BG : spt_Green_BG;

    IEnumerable<Label> Names => (IsPrison ? mJailBreakRoomTEXT : mMansionRoomTEXT).GetAllBelow<Label>();

    /// <summary>True while the map of the prison is shown. The island uses it as well.</summary>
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
            List<Box> floor = [.. room.Area.Select(part => BoxOf(part.Bounds))];
            FitInto(floor, name);
        }
    }

    /// <summary>Fits a name into its room. The name gets more lines rather than smaller letters.</summary>
    static void FitInto(List<Box> floor, Label name)
    {
        if (floor.Count == 0) return;
        var place = name.Rect.Position;
        // The part of the floor that is nearest to the name.
        var part = floor.MinBy(area => Vector2.Distance(Vector2.Clamp(place, area.Low, area.High), place));
        // Width of the widest word at font size 1.
        float wordWidth = WidestWord(name) / name.Size;
        float usualWidth = MathF.Min(name.Rect.Size.X, part.Width);
        // Even if the part is narrower, the widest word fits into a line at the smallest font size.
        float width = MathF.Max(usualWidth, MathF.Ceiling(wordWidth * kMinFontSize));
        for (float size = name.Size; size >= kMinFontSize; size--)
        {
            // With this minimum, the label itself doesn't shrink the letters.
            name.Size = name.MinSize = size;
            bool fits = wordWidth * size <= width && name.HeightFor(width) <= part.Height;
            if (fits) break;
        }
        name.Rect.Size = new(width, name.HeightFor(width));
        name.Rect.Position = Inside(BoxAt(place, name.Rect.Size), part).Center;
    }

    static float WidestWord(Label name)
    {
        // Each word is measured in the label itself, which then gets its text back.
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

    /// <summary>Moves a sign into the floor's area, as far as it fits.</summary>
    static Box Inside(Box sign, Box floor) => sign with
    {
        X = Math.Clamp(sign.X, floor.X, MathF.Max(floor.X, floor.High.X - sign.Width)),
        Y = Math.Clamp(sign.Y, floor.Y, MathF.Max(floor.Y, floor.High.Y - sign.Height)),
    };

    /// <summary>Makes room for the player's head. A name that the head would cover moves beside it, to where there is most floor and no other name.</summary>
    public void ShowMeAt(Vector2 world)
    {
        var corner = PlaceOf(world) - new Vector2(kHeadSize) / 2;
        mHead = new Box(corner.X, corner.Y, kHeadSize, kHeadAndArrowHeight);
        var floor = FloorAt(world);
        foreach (var name in Names)
        {
            var letters = LettersOf(name);
            if (!letters.Overlaps(mHead)) continue;
            var others = Names.Where(other => other != name).Select(LettersOf).ToList();
            name.Rect.Position = Beside(letters).MaxBy(Worth).Center;

            float Worth(Box place) => floor.Sum(place.AreaWith) - kOverlapWeight * others.Sum(place.AreaWith);
        }
    }

    /// <summary>Places for a name below, above, left and right of the player's head, and then further along these sides.</summary>
    IEnumerable<Box> Beside(Box letters)
    {
        foreach (float offset in sShifts)
        {
            yield return letters with { X = letters.X + offset * letters.Width, Y = mHead.Y - letters.Height };
            yield return letters with { X = letters.X + offset * letters.Width, Y = mHead.High.Y };
            yield return letters with { X = mHead.X - letters.Width, Y = letters.Y + offset * mHead.Height };
            yield return letters with { X = mHead.High.X, Y = letters.Y + offset * mHead.Height };
        }
    }

    /// <summary>Position for the icon of an object: in the same room and as near as possible, but not on the player, on a name or on another icon.</summary>
    /// <param name="others">Icons that are on the map already.</param>
    public Vector2 PlaceOfIcon(Vector2 world, Vector2 size, IEnumerable<Node> others)
    {
        List<Box> taken = [mHead, .. Names.Select(LettersOf)];
        foreach (var icon in others) taken.Add(BoxAt(icon.Rect!.Position, icon.Rect.Size * icon.Scale));
        return PlaceInRoom(world, size, taken);
    }

    /// <summary>Position for the icon of an object: in the same room and as near as possible, but not on an area that is taken.</summary>
    public static Vector2 PlaceInRoom(Vector2 world, Vector2 size, List<Box> taken)
    {
        var thing = PlaceOf(world);
        var room = MapThings.RoomAt(world);
        var floor = FloorAt(world);
        return Around(world).Where(near => MapThings.RoomAt(near) == room).Select(PlaceOf).MinBy(Drawback);

        float Drawback(Vector2 place)
        {
            var icon = BoxAt(place, size);
            float covered = taken.Sum(icon.AreaWith);
            float onFloor = floor.Sum(icon.AreaWith);
            // Areas are divided by the height of the icon, so that they can be added to a distance.
            return kRoomWeight * (kCoverWeight * covered - onFloor) / size.Y + Vector2.Distance(place, thing);
        }
    }

    /// <summary>The position itself, and then rings of positions around it.</summary>
    static IEnumerable<Vector2> Around(Vector2 world)
    {
        yield return world;
        for (float away = kStep; away <= kMaxDistance; away += kStep)
            for (int turn = 0; turn < kDirections; turn++)
            {
                // Each ring begins below the position.
                var (sin, cos) = MathF.SinCos(turn * MathF.Tau / kDirections - MathF.PI / 2);
                yield return world + new Vector2(cos, sin) * away;
            }
    }

    /// <summary>Converts a position in the world to one on the map.</summary>
    public static Vector2 PlaceOf(Vector2 world)
    {
        // Factor and shift fit the images of the two maps at their original size.
        var (factor, shift) = IsPrison ? (4.408f, new Vector2(-10.4f, 47.4f)) : (5.75f, new Vector2(15, 55));
        return (world * factor + shift) * kMapScale;
    }

    static List<Box> FloorAt(Vector2 world) => [.. (MapThings.RoomAt(world)?.Area ?? []).Select(part => BoxOf(part.Bounds))];

    /// <summary>The area that a name covers with its letters.</summary>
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
