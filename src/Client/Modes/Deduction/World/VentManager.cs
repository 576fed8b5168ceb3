using Protocol.Rooms;

namespace Client;

/// <summary>The pipes of the map, and whether I am in them.</summary>
public sealed class VentManager : Component
{
    [Field] MapView mMap = null!;
    [Field] Template mVent = null!;
    [Field] internal Sound mVentOpenClip = null!, mVentCloseClip = null!, mVentMoveClip = null!;

    /// <summary>An arrow that points this much the way of the keys is meant by them.</summary>
    const float kMeant = 0.6f;

    readonly List<VentScript> listVent = [];
    bool mHasChosen;

    public static VentManager? Instance { get; private set; }

    public bool isVenting { get; internal set; }
    public string? inVentId { get; internal set; }

    /// <summary>On the way from one to the next.</summary>
    public bool ignoreVentAction { get; internal set; }

    public IReadOnlyList<VentScript> Vents => listVent;

    public VentScript? Find(int id) => listVent.Find(vent => vent.iVentId == id);

    /// <summary>Only a lid in the room where I stand answers.</summary>
    public void HideAndShowCollider(int iRoomID)
    {
        foreach (var vent in listVent) vent.Thing.EnableDisableCollider(vent.Thing.IsIn(iRoomID));
        if (iRoomID < 0) ReSetActionableObjectToNormal();
    }

    /// <summary>Nobody is near any of them.</summary>
    void ReSetActionableObjectToNormal() => listVent.ForEach(vent => vent.Thing.SetMaterial(false));

    /// <summary>A meeting, a fall or the end: out, without a word to the room.</summary>
    public void ResetAllVent()
    {
        foreach (var vent in listVent) vent.Reset();
        (isVenting, ignoreVentAction, inVentId) = (false, false, null);
    }

    /// <summary>The maze begins: out by the lid, also from halfway to it.</summary>
    public void VentOutDueToMazeSabotage()
    {
        if (!isVenting) return;
        ignoreVentAction = false;
        listVent.Find(vent => $"{vent.iVentId}" == inVentId)?.ActionOnButtonTap();
    }

    /// <summary>After a break: who fell out in there is still in there, and may climb out where nobody looks.</summary>
    public void Redraw(Game room)
    {
        if (isVenting || room.GameStatus != GameStatus.IN_PROGRESS) return;
        if (GameManager.GetInstance().GameData.GetMyPlayer() is not { IsDevil: true, IsAlive: true, Position.VentId: { Length: > 0 } id }) return;
        listVent.Find(vent => $"{vent.iVentId}" == id)?.Sit();
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnFirstFrame()
    {
        if (GameManager.GetInstance().Mode is GameMode.HIDE_N_SEEK or GameMode.COPS_N_ROBBERS) return;
        foreach (var place in mMap.Layout?.Vents ?? [])
        {
            var vent = mVent.Make(Node).Get<VentScript>()!;
            listVent.Add(vent);
            vent.Take(place);
        }
    }

    /// <summary>One press of the walking keys leads to one lid further.</summary>
    protected override void OnFrame()
    {
        var way = GameKeys.Way();
        if (way == default) mHasChosen = false;
        else if (isVenting && !ignoreVentAction && !mHasChosen)
        {
            mHasChosen = true;
            listVent.Find(vent => $"{vent.iVentId}" == inVentId)?.ArrowTowards(Vector2.Normalize(way), kMeant)?.Follow();
        }
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
