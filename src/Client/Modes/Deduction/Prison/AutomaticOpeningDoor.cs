using System.Collections;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A prison door that opens to everybody who comes near, except for ghosts and captured robbers.</summary>
public sealed class AutomaticOpeningDoor : PrisonDoor
{
    /// <summary>Clips of each kind of door, and their lengths in seconds. The endings "_" and "_a" belong to the names of the clips.</summary>
    static readonly Dictionary<DoorType, (string Open, float OpenTime, string Close, float CloseTime, string Idle)> sClips = new()
    {
        [DoorType.MATEL] = ("big_metal_door_open", 0.567f, "big_metal_door_close", 0.467f, "big_metal_door"),
        [DoorType.TRILE] = ("triple_door_open_a", 1.133f, "triple_door_close_a", 1.133f, "triple_door"),
        [DoorType.SMALL] = ("small_door_open_", 0.5f, "small_door_close", 0.467f, "small_door"),
        [DoorType.CELL_GATE] = ("cell_gate_open", 1.1f, "cell_gate_close", 1.1f, "cell_gate"),
    };

    readonly HashSet<string> listPlr = [], listCapturedPlr = [];
    /// <summary>Force field that is shown while a captured robber stands at the door; null for doors without one.</summary>
    Image? mForce;

    public DoorType doorType { get; private set; }
    public bool isGateOpen { get; private set; }
    public bool isAnimPlaying { get; private set; }
    /// <summary>True while a request to open or close the door waits for the current animation to end.</summary>
    public bool CR_running { get; private set; }

    protected override void OnFirstFrame()
    {
        doorType = Enum.TryParse(Gate.Kind, out DoorType type) ? type : DoorType.None;
        if (Gate.Force is not { } force || Content.Get<Sprite>(force) is not { } glow) return;
        mForce = new Node("Force", Node).Add<Image>();
        mForce.Sprite = glow;
        mForce.SortLayer = "Characters";
        mForce.Node.Scale = new(ActionableObject.kPictureScale);
        mForce.Node.Active = false;
    }

    /// <summary>Opens or closes the door, depending on who stands in its zone.</summary>
    protected override void OnStep()
    {
        if (Gate.Zone is not { } zone) return;
        string? newcomer = UpdateVisitors(zone);
        mForce?.Node.Active = listCapturedPlr.Count > 0;
        bool shouldBeOpen = listPlr.Count > 0;
        bool isRequestWaiting = CR_running;
        if (!isRequestWaiting && isGateOpen != shouldBeOpen) Run(AnimationInQueue(shouldBeOpen, newcomer));
    }

    /// <summary>Notes who stands in the door's zone. Returns the first player who has just come and isn't captured; null if there is none.</summary>
    string? UpdateVisitors(MapBox zone)
    {
        string? newcomer = null;
        // Every door does this in each step, so it must not allocate memory.
        foreach (var someone in GameManager.GetInstance().GameObjectData.ClassicFigures.Values)
        {
            if (someone is not PlayerController figure || !figure.IsAlive()) continue;
            bool isHere = !figure.IsGhoat && zone.Contains(figure.Node.WorldPosition);
            bool isCaptured = figure.Player is { IsCaptured: true };
            Note(listCapturedPlr, figure.PlayerId, isIn: isHere && isCaptured);
            bool hasJustCome = Note(listPlr, figure.PlayerId, isIn: isHere && !isCaptured);
            if (hasJustCome) newcomer ??= figure.PlayerId;
        }
        return newcomer;
    }

    /// <summary>Adds a player to the list or removes them. Returns true if the player has just been added.</summary>
    static bool Note(HashSet<string> list, string id, bool isIn)
    {
        if (isIn) return list.Add(id);
        list.Remove(id);
        return false;
    }

    /// <summary>Opens or closes the door after its current animation.</summary>
    IEnumerator AnimationInQueue(bool bPlayOpenAnim, string? doorOpenedBy)
    {
        CR_running = true;
        while (isAnimPlaying) yield return null;
        CR_running = false;
        if (bPlayOpenAnim) OpenGateAnim(doorOpenedBy);
        else CloseGateAnim();
    }

    public void OpenGateAnim(string? doorOpenedBy)
    {
        isGateOpen = true;
        if (doorOpenedBy != null && GameManager.GetInstance().GameData.GetPlayerById(doorOpenedBy) is { IsMe: true })
            QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
        Move(opens: true);
    }

    public void CloseGateAnim()
    {
        isGateOpen = false;
        Move(opens: false);
    }

    void Move(bool opens)
    {
        if (!sClips.TryGetValue(doorType, out var clips)) return;
        isAnimPlaying = true;
        string idle = opens ? $"{clips.Idle}_open_idle" : $"{clips.Idle}_close_idle";
        Play(opens ? clips.Open : clips.Close, idle, () => isAnimPlaying = false);
        OpenCloseDoorVision(closedShare: opens ? 0 : 1, opens ? clips.OpenTime : clips.CloseTime);
    }
}
