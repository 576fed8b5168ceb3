using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;

namespace Client;

/// <summary>A vent, in which devils can hide, and from which they can move to other vents.</summary>
public sealed class VentScript : Component
{
    const float kMouthDepth = 0.35f, kWalkDistance = 0.355f, kLongWalkTime = 0.6f, kShortWalkTime = 0.2f, kMoveTime = 0.4f, kArrowDistance = 1.2f;

    [Field] ActionableObject mThing = null!;
    [Field] Template mArrow = null!;

    readonly List<VentArrow> listArrow = [];

    public int iVentId { get; private set; }
    public ActionableObject Thing => mThing;

    static VentManager Manager => VentManager.Instance!;
    static GameManager Game => GameManager.GetInstance();
    static PlayerController? Me => Game.GetMyClassicFigure() as PlayerController;

    /// <summary>Position of a player who enters or leaves the vent.</summary>
    Vector2 Mouth => mThing.Node.WorldPosition - new Vector2(0, kMouthDepth);

    internal void SetUp(MapVent vent)
    {
        iVentId = vent.Id;
        mThing.SetUp(this, vent);
        foreach (int[] way in vent.To)
        {
            int targetVentId = way[0], degrees = way[1];
            float angle = degrees * MathF.PI / 180;
            var arrow = mArrow.Make(Node).Get<VentArrow>()!;
            // The vent's own node stays at the origin of the map, so this is a position on the map.
            arrow.Node.Position = vent.At + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * kArrowDistance;
            arrow.Point(this, targetVentId, degrees);
            arrow.Node.Active = false;
            listArrow.Add(arrow);
        }
    }

    public void ActionOnButtonTap()
    {
        if (Manager.ignoreVentAction || Game.GameData.GetMyPlayer() is not { IsDevil: true, IsAlive: true }) return;
        if (Manager.isVenting) GoOutOfVent();
        else MoveAndGoInVent();
    }

    void MoveAndGoInVent()
    {
        if (Me is not { } me) return;
        Manager.isVenting = true;
        Manager.inVentId = $"{iVentId}";
        PauseKillTimer(isPaused: true);
        me.StopPlayerMovement();
        bool isFar = Vector2.Distance(me.Node.WorldPosition, Mouth) > kWalkDistance;
        if (isFar) me.UpdatePlayerState(PlayerState.Walk);
        me.Node.FlyTo(Mouth.X, Mouth.Y, isFar ? kLongWalkTime : kShortWalkTime).OnEnd(() => GoInVent(me));
    }

    void GoInVent(PlayerController me)
    {
        // A meeting may have taken the player out on the way.
        if (!Manager.isVenting) return;
        QZ_SoundManager.Instance.PlayAudioClip(Manager.mVentCloseClip);
        me.UpdatePlayerState(PlayerState.VentIn);
        ShowAllArrow();
    }

    /// <summary>Puts the local player into the vent at once, without an animation.</summary>
    internal void PutInside()
    {
        if (Me is not { } me) return;
        Manager.isVenting = true;
        Manager.inVentId = $"{iVentId}";
        me.PutBack(Mouth);
        ShowAllArrow();
    }

    /// <summary>Moves the local player from another vent to this one.</summary>
    public void MoveWhenInVent()
    {
        if (Me is not { } me) return;
        Manager.inVentId = $"{iVentId}";
        Manager.ignoreVentAction = true;
        QZ_SoundManager.Instance.PlayAudioClip(Manager.mVentMoveClip);
        me.Node.FlyTo(Mouth.X, Mouth.Y, kMoveTime).With(Ease.Linear).OnEnd(() =>
        {
            Manager.ignoreVentAction = false;
            if (Manager.isVenting) ShowAllArrow();
        });
    }

    void GoOutOfVent()
    {
        QZ_SoundManager.Instance.PlayAudioClip(Manager.mVentOpenClip);
        HideAllArrow();
        Manager.isVenting = false;
        Manager.inVentId = null;
        PauseKillTimer(isPaused: false);
        if (Me is not { } me) return;
        Tween.StopAll(me.Node);
        me.UpdatePlayerState(PlayerState.VentOut);
    }

    internal VentArrow? ArrowTowards(Vector2 way, float minAlignment) =>
        listArrow.Where(arrow => arrow.Node.IsActive && Vector2.Dot(arrow.Way, way) > minAlignment).MaxBy(arrow => Vector2.Dot(arrow.Way, way));

    void ShowAllArrow() => listArrow.ForEach(arrow => arrow.Node.Active = true);
    void HideAllArrow() => listArrow.ForEach(arrow => arrow.Node.Active = false);

    public void Reset()
    {
        HideAllArrow();
        mThing.SetMaterial(isOn: false);
    }

    /// <summary>Called when the player sets off from this vent to another one. Hides the vent's arrows, and disables the use button.</summary>
    public void ResetVent()
    {
        Reset();
        ButtonManager.Instance?.UseButtonDisable();
    }

    /// <summary>Asks the room to pause the kill cooldown, or to resume it. The room ignores this, since it does both by itself.</summary>
    static void PauseKillTimer(bool isPaused) =>
        Game.SFS.SendPlayerTimer(new Protocol.Rooms.Classic.Timer { TimerType = TimerType.KILL_COOLDOWN, IsPaused = isPaused });
}
