using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>An object on the map that players can use. It glows from a distance, and more brightly within reach.</summary>
public sealed class ActionableObject : Component
{
    /// <summary>Distance beyond an object's reach, in units, up to which it glows faintly.</summary>
    const float rangeForHeightLight = 5.5f;

    /// <summary>Scale of the images that belong to a map. Other images in the world have 100 pixels per unit, these have fewer.</summary>
    internal const float kPictureScale = 100 * MapGround.kCell / MapGround.kPictureUnits;

    [Field] Image mBody = null!, mShadow = null!;

    MapBox mBox;
    int eRoomId;
    Sprite? mDone;

    public ButtonType buttonType { get; private set; }
    public string sTaskId { get; private set; } = "";

    /// <summary>The same as the id of the task, since each step of a longer task is a task with an id of its own.</summary>
    public string SubTaskId => sTaskId;
    public int RoomId => eRoomId;
    public string sLocationId { get; private set; } = "";

    /// <summary>False while the object is in another room than the player, and so behind a wall.</summary>
    public bool IsInSameRoom { get; private set; } = true;

    /// <summary>Whether the object of a task or repair is of use to the player; null to decide by the tasks and repairs that are still open.</summary>
    public bool? IsWanted { get; set; }

    /// <summary>The component that handles the use of a vent or a hiding place; null for other objects.</summary>
    public Component? Owner { get; private set; }

    static ReachRules Reach => MatchFamilies.Current?.Reach ?? MatchFamily.NoReach;
    static float useRange => Reach.Use;
    static float hideRange => Reach.Use;
    static float sabotageRange => Reach.Use;
    static float emergencyRange => Reach.Emergency;
    static float ventRange => Reach.Vent;

    float Range => buttonType switch
    {
        ButtonType.EMERGENCY_MEETING => emergencyRange,
        ButtonType.VENT => ventRange,
        ButtonType.HIDE => hideRange,
        ButtonType.SABOTAGE => sabotageRange,
        _ => useRange,
    };

    /// <summary>Text on the use button, for objects that need one besides the icon.</summary>
    public static string WordFor(ButtonType type) => type switch
    {
        ButtonType.ADMIN => QZ_UI_Screen_Strings.LOCATE,
        ButtonType.SECURITY_CAM => QZ_UI_Screen_Strings.SPY,
        _ => "",
    };

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Sets up the object from the map's data.</summary>
    public void SetUp(TaskRoomData usable, string? art, Vector2 at)
    {
        buttonType = Enum.TryParse(usable.Kind, out ButtonType kind) ? kind : ButtonType.NONE;
        sTaskId = usable.TaskId;
        sLocationId = usable.LocationId ?? "";
        eRoomId = usable.RoomId;
        mBox = usable.Box;
        Show(art, at, usable.Flat);
        mDone = usable.Done is { } done ? Content.Get<Sprite>(done)?.Part("body") : null;
    }

    /// <summary>Shows what the object looks like once the player has completed the task there.</summary>
    public void ShowDone()
    {
        if (mDone is null) return;
        mBody.Sprite = mDone;
        mDone = null;
    }

    public void SetUp(Component owner, MapVent vent)
    {
        buttonType = ButtonType.VENT;
        eRoomId = vent.Room;
        mBox = vent.Trigger;
        Owner = owner;
        Show(vent.Art, vent.At, vent.Flat);
    }

    public void SetUp(Component owner, MapHide place)
    {
        buttonType = ButtonType.HIDE;
        eRoomId = place.Room;
        mBox = place.Box;
        Owner = owner;
        Show(place.Art, place.At, isFlat: false);
    }

    /// <inheritdoc cref="MapBox.ReachFrom"/>
    public float ReachFrom(Vector2 middle) => mBox.ReachFrom(middle);

    public bool IsFor(Player me) => buttonType switch
    {
        // A captured player can't reach through the bars of the cell.
        ButtonType.USE => !me.IsCaptured && (IsWanted ?? (me.IsPumble && IsOpen(me.Tasks))),
        ButtonType.SABOTAGE => me.IsAlive && (IsWanted ?? IsOpen(Game.GameData.Game?.SabotageFixes)),
        ButtonType.VENT => me is { IsDevil: true, IsAlive: true },
        ButtonType.EMERGENCY_MEETING or ButtonType.HIDE => me.IsAlive,
        _ => true,
    };

    /// <summary>Whether the object can be used from this room. Objects without a room can be used from all of them.</summary>
    public bool IsIn(int room) => eRoomId == 0 || eRoomId == room;

    /// <summary>Despite its name, sets whether the object is in the same room as the player.</summary>
    public void EnableDisableCollider(bool shouldEnable) => IsInSameRoom = shouldEnable;

    public bool IsInReach(float distance) => distance <= Range;

    /// <summary>Adjusts the glow to the player's distance.</summary>
    public void ActionOnObject(float distance)
    {
        if (IsInReach(distance)) SetMaterial(isOn: true);
        else if (distance > Range + rangeForHeightLight) SetMaterial(isOn: false);
        else SetInRangeMaterial();
    }

    /// <summary>Lets the object glow brightly, or removes its glow.</summary>
    public void SetMaterial(bool isOn) => mBody.Material = isOn ? TaskImageStateScript.spriteActive : TaskImageStateScript.spriteNormal;

    /// <summary>Lets the object glow faintly, so that it can be seen from a distance.</summary>
    void SetInRangeMaterial() => mBody.Material = TaskImageStateScript.spriteOutline;

    /// <summary>Shakes the object for a moment. Called when somebody begins to search it.</summary>
    public void Shake() => mBody.Node.Shake(strength: 0.08f, time: 0.8f);

    bool IsOpen(List<Protocol.Rooms.Classic.Task>? tasks) => tasks?.Exists(task => task is { Enabled: true, IsDone: false } && task.Id == sTaskId) == true;

    void Show(string? art, Vector2 at, bool isFlat)
    {
        Node.Position = at;
        if (art is null || Content.Get<Sprite>(art) is not { } image) return;
        mBody.SortLayer = isFlat ? "Flat" : "Characters";
        mBody.Sprite = image.Part("body") ?? image;
        mShadow.Sprite = isFlat ? null : image.Part("shadow");
        mBody.Node.Scale = mShadow.Node.Scale = new(kPictureScale);
        mShadow.Node.Active = mShadow.Sprite != null;
    }
}
