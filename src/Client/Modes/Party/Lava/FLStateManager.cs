using Protocol.Rooms;

namespace Client;

/// <summary>Shows the stages of each wave of Floor is Lava, from the announcement to the points, as the room reports them.</summary>
public sealed class FLStateManager : PartyStage
{
    [Field] FLGameManager FLGameManager = null!;
    [Field] FLSpawnPositionScript mSpots = null!;

    protected override string StatusId => Ids.FIL_STATUS;
    protected override int Round => PartyRoom.State.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA)?.waveNo ?? 0;

    /// <summary>Returns the player's spawn point, or their last position if the game is already running, since the client may have joined late.</summary>
    public override Vector2 GetSpawnPos(Actor player)
    {
        bool isRunning = PartyRoom.PartyStatus == Statuses.DPG_IN_MINIGAME;
        // The room gives positions in thousandths of a unit. Players whose position isn't known yet have the coordinates (0, 0).
        if (isRunning && player.Position() is { } at && (at.x, at.y) != (0, 0)) return new Vector2(at.x, at.y) / 1000;
        return mSpots.GetSpawnPos(player);
    }

    public override void ReadyToGo() => FLGameManager.ReadyToGo();

    protected override void Show(string stage, bool isLive)
    {
        FLGameManager.TakeWave();
        // A client that joins late has missed the devil's entry.
        if (!isLive) FLGameManager.ShowDevil();
        switch (stage)
        {
            case Statuses.FL_WAVE_OVERLAY: FLGameManager.SpinRoundInit(); break;
            case Statuses.FL_SPIN_STAGE: FLGameManager.SpinStart(isComingFromBG: !isLive); break;
            case Statuses.FL_COUNTDOWN_STAGE:
                if (!isLive) FLGameManager.SpinStart(isComingFromBG: true);
                FLGameManager.SpinCountDownStart();
                break;
            case Statuses.FL_FREEZING_STAGE: FLGameManager.SpinFreez(); break;
            case Statuses.FL_ELECTROCUTION_STAGE: Run(FLGameManager.ElectricFire()); break;
            case Statuses.FL_RETURN_STAGE: FLGameManager.ScoreUpdateAndSetIdle(); break;
        }
    }

    protected override void OnEliminated(Actor player)
    {
        FLGameManager.PlayShockAnimation(player);
        UpdatePlayerEliminatedStatus(player);
        if (player.IsMe()) PartyMessages.ShowNextGameInfoMessage(Round, PartyRoom.State.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA)?.totalWaves ?? 0);
    }

    protected override void OnPlayerReturned(Actor player)
    {
        if (PartyRoom.FigureOf(player.Id) is not { } figure) return;
        figure.SpawnAt(mSpots.GetSpawnPos(player), withAnimation: false);
        // Eliminated players can walk in their waiting area. In the arena, nobody can walk until the wheel turns again.
        if (figure.mainPlayer) figure.ShowOrHideJoystick(shouldShow: false);
    }

    /// <summary>Announces the elimination of a squad member. The local player gets a screen of their own instead.</summary>
    static void UpdatePlayerEliminatedStatus(Actor player)
    {
        if (!player.IsMe() && player.PlayerIds()?.SquadId == PartyRoom.MySquadId) SquadEliminateUpdateManager.Instance?.ShowStatus(player);
    }

    protected override void CatchUp() => FLGameManager.CatchUp();

    public override void PlayForMe(DPGPlayerController me) => FLGameManager.PlayForMe(me);
}
