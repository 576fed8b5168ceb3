using Protocol.Rooms;

namespace Client;

/// <summary>The plan of the map as an open doll's house, for all screens that show where something is.</summary>
public sealed class DollsHouse : Component
{
    /// <summary>So much larger than its picture the plan is drawn.</summary>
    const float kSize = 2.3f;
    const float kAside = 84, kStep = 6;
    const int kTurns = 16;

    /// <summary>Long names need smaller letters.</summary>
    const float kLetters = 20, kLeast = 17;

    static readonly Color spt_Red_BG = Color.Parse("#5A1230F2")!.Value, spt_Green_BG = Color.Parse("#12505AF2")!.Value;

    /// <summary>Share of its place that a name fills.</summary>
    static readonly Vector2 sInk = new(0.85f, 0.75f);

    /// <summary>The island has the prison's rooms, but calls them otherwise.</summary>
    static readonly Dictionary<string, string> sOnIsland = new()
    {
        ["LEFT_WATCH_TOWER"] = "GLASS BRIDGE TOWER",
        ["RIGHT_WATCH_TOWER"] = "TUG OF WAR TOWER",
        ["JAIL_CELL"] = "GUARD QUATERS",
        ["LAUNDRY"] = "WASHROOM",
        ["MAIL_ROOM"] = "INCINERATOR",
        ["PRACTICE_ROOM"] = "VIEWING OFFICE",
        ["SHOP"] = "MARBLE ROOM 1",
        ["COMMON_ROOM"] = "VIP ZONE",
        ["CANTEEN"] = "HONEYCOMB ZONE",
        ["HOLDING_CELL"] = "CENTRAL HUB",
        ["WARDEN_OFFICE"] = "FRONTMAN’S OFFICE",
        ["SECURITY_ROOM"] = "OPERATIONS OFFICE",
        ["ARMOURY"] = "ARCHIVES",
        ["MUGSHOT_ROOM"] = "MARBLE ROOM 2",
        ["ISOLATION"] = "VIP ZONE",
        ["VISITING_ROOM"] = "OPERATIONS OFFICE",
        ["STORAGE"] = "DISCARD ROOM",
    };

    [Field] Image imgMapImage = null!;
    [Field] Sprite spriteM = null!, spriteJB = null!;
    [Field] Node mMansionRoomTEXT = null!, mJailBreakRoomTEXT = null!;
    [Field] Label mMapName = null!;

    /// <summary>Lay on it what shows a place; its middle is 0,0.</summary>
    public Node Plan => imgMapImage.Node;

    /// <summary>What lies round the plan: devils look at it in another light.</summary>
    public static Color Backdrop => GameManager.GetInstance().GameData.GetMyPlayer() is { IsDevil: true } ? spt_Red_BG : spt_Green_BG;

    static bool IsIsland => GameManager.GetInstance().GameData.Map == GameMap.SQUID_ISLAND;
    /// <summary>The island is drawn on the prison's plan.</summary>
    public static bool IsPrison => GameManager.GetInstance().GameData.Map is GameMap.PRISON or GameMap.SQUID_ISLAND;

    protected override void OnEnabled()
    {
        imgMapImage.Sprite = IsPrison ? spriteJB : spriteM;
        (mMansionRoomTEXT.Active, mJailBreakRoomTEXT.Active) = (!IsPrison, IsPrison);
        mMapName.Text = ScriptLocalization.Format("MAP_NAME", ScriptLocalization.Get(GameManager.GetInstance().GameData.MapName));
        foreach (var room in mJailBreakRoomTEXT.GetAllBelow<Label>(true))
        {
            room.Term = IsIsland ? sOnIsland.GetValueOrDefault(room.Node.Name, room.Node.Name) : room.Node.Name;
            if (IsIsland) (room.Size, room.MinSize) = (kLetters, kLeast);
        }
    }

    /// <summary>The same for an icon: beside the name of a room if it would cover that, as near as it goes.</summary>
    public Vector2 PlaceOfIcon(Vector2 world, float size)
    {
        var place = PlaceOf(world);
        var names = Plan.GetAllBelow<Label>().Select(name => (name.Rect.Position, Room: (name.Rect.Size * sInk + new Vector2(size)) / 2)).ToList();
        for (float away = 0; away <= kAside; away += kStep)
            for (int turn = 0; turn < kTurns; turn++)
            {
                var (sin, cos) = MathF.SinCos(turn * MathF.Tau / kTurns - MathF.PI / 2);
                var aside = place + new Vector2(cos, sin) * away;
                if (names.TrueForAll(name => MathF.Abs(aside.X - name.Position.X) >= name.Room.X || MathF.Abs(aside.Y - name.Position.Y) >= name.Room.Y))
                    return aside;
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
