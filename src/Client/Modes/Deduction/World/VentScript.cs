using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ_MiniTasks;

namespace Client;

/// <summary>One lid of the pipes. A devil slips in, follows an arrow to the next, and climbs out.</summary>
public sealed class VentScript : Component
{
    const float kBelow = 0.35f, kFar = 0.355f, kWalksFar = 0.6f, kWalksNear = 0.2f, kMoves = 0.4f, kArrowAway = 1.2f;

    [Field] ActionableObject mThing = null!;
    [Field] Template mArrow = null!;

    readonly List<VentArrow> listArrow = [];

    public int iVentId { get; private set; }
    public ActionableObject Thing => mThing;

    static VentManager Pipes => VentManager.Instance!;
    static GameManager Game => GameManager.GetInstance();
    static PlayerController? Me => Game.GetMyClassicFigure() as PlayerController;

    /// <summary>Where somebody stands who comes out here.</summary>
    Vector2 Mouth => mThing.Node.WorldPosition - new Vector2(0, kBelow);

    internal void Take(MapVent vent)
    {
        iVentId = vent.Id;
        mThing.Take(this, vent);
        foreach (int[] way in vent.To)
        {
            float angle = way[1] * MathF.PI / 180;
            var arrow = mArrow.Make(Node).Get<VentArrow>()!;
            arrow.Node.Position = vent.At + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * kArrowAway;
            arrow.Point(this, way[0], way[1]);
            arrow.Node.Active = false;
            listArrow.Add(arrow);
        }
    }

    public void ActionOnButtonTap()
    {
        if (Pipes.ignoreVentAction || Game.GameData.GetMyPlayer() is not { IsDevil: true, IsAlive: true }) return;
        if (Pipes.isVenting) GoOutOfVent();
        else MoveAndGoInVent();
    }

    void MoveAndGoInVent()
    {
        if (Me is not { } me) return;
        (Pipes.isVenting, Pipes.inVentId) = (true, $"{iVentId}");
        PauseKillTimer(true);
        me.StopPlayerMovement();
        bool isFar = Vector2.Distance(me.Node.WorldPosition, Mouth) > kFar;
        if (isFar) me.UpdatePlayerState(PlayerState.Walk);
        me.Node.FlyTo(Mouth.X, Mouth.Y, isFar ? kWalksFar : kWalksNear).OnEnd(() => GoInVent(me));
    }

    void GoInVent(PlayerController me)
    {
        if (!Pipes.isVenting) return;
        QZ_SoundManager.Instance.PlayAudioClip(Pipes.mVentCloseClip);
        me.UpdatePlayerState(PlayerState.VentIn);
        ShowAllArrow();
    }

    /// <summary>He is in there already.</summary>
    internal void Sit()
    {
        if (Me is not { } me) return;
        (Pipes.isVenting, Pipes.inVentId) = (true, $"{iVentId}");
        me.PutBack(Mouth);
        ShowAllArrow();
    }

    /// <summary>From another lid to this one, through the dark.</summary>
    public void MoveWhenInVent()
    {
        if (Me is not { } me) return;
        (Pipes.inVentId, Pipes.ignoreVentAction) = ($"{iVentId}", true);
        QZ_SoundManager.Instance.PlayAudioClip(Pipes.mVentMoveClip);
        me.Node.FlyTo(Mouth.X, Mouth.Y, kMoves).With(Ease.Linear).OnEnd(() =>
        {
            Pipes.ignoreVentAction = false;
            if (Pipes.isVenting) ShowAllArrow();
        });
    }

    void GoOutOfVent()
    {
        QZ_SoundManager.Instance.PlayAudioClip(Pipes.mVentOpenClip);
        HideAllArrow();
        (Pipes.isVenting, Pipes.inVentId) = (false, null);
        PauseKillTimer(false);
        if (Me is not { } me) return;
        Tween.StopAll(me.Node);
        me.UpdatePlayerState(PlayerState.VentOut);
    }

    internal VentArrow? ArrowTowards(Vector2 way, float least) =>
        listArrow.Where(arrow => arrow.Node.IsActive && Vector2.Dot(arrow.Way, way) > least).MaxBy(arrow => Vector2.Dot(arrow.Way, way));

    void ShowAllArrow() => listArrow.ForEach(arrow => arrow.Node.Active = true);
    void HideAllArrow() => listArrow.ForEach(arrow => arrow.Node.Active = false);

    public void Reset()
    {
        HideAllArrow();
        mThing.SetMaterial(false);
    }

    /// <summary>He leaves it for another one, and can do nothing on the way.</summary>
    public void ResetVent()
    {
        Reset();
        ButtonManager.Instance?.UseButtonDisable();
    }

    /// <summary>Nobody gets ready for the next one down there.</summary>
    static void PauseKillTimer(bool value) =>
        Game.SFS.SendPlayerTimer(new Protocol.Rooms.Classic.Timer { TimerType = TimerType.KILL_COOLDOWN, IsPaused = value });
}
