using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>A thing of the map that the use button works on. It glows from afar, and brighter at hand.</summary>
public sealed class ActionableObject : Component
{
    /// <summary>Beyond its own range it still shows that it is there.</summary>
    const float rangeForHeightLight = 5.5f;

    /// <summary>Of a map's pictures in the world, where others have 100 units to one.</summary>
    internal const float kPictureScale = 100 * MapGround.kCell / MapGround.kPictureUnits;

    [Field] Image mBody = null!, mShadow = null!;

    MapBox mBox;
    int eRoomId;
    Sprite? mDone;

    public ButtonType buttonType { get; private set; }
    public string sTaskId { get; private set; } = "";
    public string SubTaskId => sTaskId;
    public int RoomId => eRoomId;
    public string sLocationId { get; private set; } = "";

    /// <summary>No wall stands between me and it.</summary>
    public bool IsAtHand { get; private set; } = true;

    /// <summary>Whether it means anything to me now; set by whoever keeps the tasks, else by what the room says of mine.</summary>
    public bool? IsWanted { get; set; }

    /// <summary>What works it, for things that belong to one kind of match.</summary>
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

    /// <summary>What the button says beside its picture.</summary>
    public static string WordFor(ButtonType type) => type switch
    {
        ButtonType.ADMIN => QZ_UI_Screen_Strings.LOCATE,
        ButtonType.SECURITY_CAM => QZ_UI_Screen_Strings.SPY,
        _ => "",
    };

    static GameManager Game => GameManager.GetInstance();

    public void Take(TaskRoomData usable, string? art, Vector2 at)
    {
        buttonType = Enum.TryParse(usable.Kind, out ButtonType kind) ? kind : ButtonType.NONE;
        (sTaskId, sLocationId, eRoomId, mBox) = (usable.TaskId, usable.LocationId ?? "", usable.RoomId, usable.Box);
        Show(art, at, usable.Flat);
        mDone = usable.Done is { } done ? Content.Get<Sprite>(done)?.Part("body") : null;
    }

    /// <summary>My task here is done: from now on it looks like that to me.</summary>
    public void ShowDone()
    {
        if (mDone is null) return;
        mBody.Sprite = mDone;
        mDone = null;
    }

    public void Take(Component owner, MapVent vent)
    {
        (buttonType, eRoomId, mBox, Owner) = (ButtonType.VENT, vent.Room, vent.Trigger, owner);
        Show(vent.Art, vent.At, vent.Flat);
    }

    public void Take(Component owner, MapHide place)
    {
        (buttonType, eRoomId, mBox, Owner) = (ButtonType.HIDE, place.Room, place.Box, owner);
        Show(place.Art, place.At, false);
    }

    public float ReachFrom(Vector2 middle) => mBox.ReachFrom(middle);

    public bool IsFor(Player me) => buttonType switch
    {
        // not through the bars of a cell
        ButtonType.USE => !me.IsCaptured && (IsWanted ?? (me.IsPumble && IsOpen(me.Tasks))),
        ButtonType.SABOTAGE => me.IsAlive && (IsWanted ?? IsOpen(Game.GameData.Game?.SabotageFixes)),
        ButtonType.VENT => me is { IsDevil: true, IsAlive: true },
        ButtonType.EMERGENCY_MEETING or ButtonType.HIDE => me.IsAlive,
        _ => true,
    };

    /// <summary>What belongs to no room can be used from everywhere.</summary>
    public bool IsIn(int room) => eRoomId == 0 || eRoomId == room;

    public void EnableDisableCollider(bool shouldEnable) => IsAtHand = shouldEnable;

    public bool IsInReach(float distance) => distance <= Range;

    /// <summary>Shows how near I am to it, and does nothing else.</summary>
    public void ActionOnObject(float distance)
    {
        if (IsInReach(distance) || distance > Range + rangeForHeightLight) SetMaterial(IsInReach(distance));
        else SetInRangeMaterial();
    }

    /// <summary>Bright while it can be used, else as it always is.</summary>
    public void SetMaterial(bool isOn) => mBody.Material = isOn ? TaskImageStateScript.spriteActive : TaskImageStateScript.spriteNormal;

    /// <summary>It can be seen from afar.</summary>
    void SetInRangeMaterial() => mBody.Material = TaskImageStateScript.spriteOutline;

    /// <summary>Somebody rummages in it.</summary>
    public void Shake() => mBody.Node.Shake(0.08f, 0.8f);

    bool IsOpen(List<Protocol.Rooms.Classic.Task>? tasks) => tasks?.Exists(task => task is { Enabled: true, IsDone: false } && task.Id == sTaskId) == true;

    void Show(string? art, Vector2 at, bool isFlat)
    {
        Node.Position = at;
        if (art is null || Content.Get<Sprite>(art) is not { } picture) return;
        (mBody.Sprite, mBody.SortLayer) = (picture.Part("body") ?? picture, isFlat ? "Flat" : "Characters");
        mShadow.Sprite = isFlat ? null : picture.Part("shadow");
        mBody.Node.Scale = mShadow.Node.Scale = new(kPictureScale);
        mShadow.Node.Active = mShadow.Sprite != null;
    }
}
