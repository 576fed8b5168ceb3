using Protocol.Rooms;

namespace Client;

/// <summary>The vents of the map, and the local player's state in them.</summary>
public sealed class VentManager : Component
{
    [Field] MapView mMap = null!;
    [Field] Template mVent = null!;
    [Field] internal Sound mVentOpenClip = null!, mVentCloseClip = null!, mVentMoveClip = null!;

    /// <summary>Minimum dot product of the walking direction and an arrow's direction for which the keys choose that arrow.</summary>
    const float kMinAlignment = 0.6f;

    readonly List<VentScript> listVent = [];
    bool mHasChosen;

    public static VentManager? Instance { get; private set; }

    /// <summary>True while the player is in a vent, on the last steps to it, or on the way to another one.</summary>
    public bool isVenting { get; internal set; }
    public string? inVentId { get; internal set; }

    /// <summary>True while the player moves from one vent to another.</summary>
    public bool ignoreVentAction { get; internal set; }

    public IReadOnlyList<VentScript> Vents => listVent;

    public VentScript? Find(int id) => listVent.Find(vent => vent.iVentId == id);

    /// <summary>Makes only the vents in the player's room usable.</summary>
    /// <param name="iRoomID">Id of the room; -1 outside all rooms.</param>
    public void HideAndShowCollider(int iRoomID)
    {
        foreach (var vent in listVent) vent.Thing.EnableDisableCollider(vent.Thing.IsIn(iRoomID));
        if (iRoomID < 0) ReSetActionableObjectToNormal();
    }

    /// <summary>Removes the highlight from all vents.</summary>
    void ReSetActionableObjectToNormal() => listVent.ForEach(vent => vent.Thing.SetMaterial(isOn: false));

    /// <summary>Takes the player out of the vents without telling the room, e.g. for a meeting or after death.</summary>
    public void ResetAllVent()
    {
        foreach (var vent in listVent) vent.Reset();
        isVenting = false;
        ignoreVentAction = false;
        inVentId = null;
    }

    /// <summary>Lets the player out of the vents when a maze begins, even on the way between two of them.</summary>
    public void VentOutDueToMazeSabotage()
    {
        if (!isVenting) return;
        ignoreVentAction = false;
        // Inside a vent, the use button leads out.
        listVent.Find(vent => $"{vent.iVentId}" == inVentId)?.ActionOnButtonTap();
    }

    /// <summary>Puts a player back into the vent in which they were disconnected.</summary>
    public void Redraw(Game room)
    {
        if (isVenting || room.GameStatus != GameStatus.IN_PROGRESS) return;
        if (GameManager.GetInstance().GameData.GetMyPlayer() is not { IsDevil: true, IsAlive: true, Position.VentId: { Length: > 0 } id }) return;
        listVent.Find(vent => $"{vent.iVentId}" == id)?.PutInside();
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnFirstFrame()
    {
        if (GameManager.GetInstance().Mode is GameMode.HIDE_N_SEEK or GameMode.COPS_N_ROBBERS) return;
        foreach (var place in mMap.Layout?.Vents ?? [])
        {
            var vent = mVent.Make(Node).Get<VentScript>()!;
            listVent.Add(vent);
            vent.SetUp(place);
        }
    }

    /// <summary>Lets the player choose an arrow with the walking keys. Each press leads one vent further.</summary>
    protected override void OnFrame()
    {
        var way = GameKeys.Way();
        if (way == default) mHasChosen = false;
        else if (isVenting && !ignoreVentAction && !mHasChosen)
        {
            mHasChosen = true;
            listVent.Find(vent => $"{vent.iVentId}" == inVentId)?.ArrowTowards(Vector2.Normalize(way), kMinAlignment)?.Follow();
        }
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
