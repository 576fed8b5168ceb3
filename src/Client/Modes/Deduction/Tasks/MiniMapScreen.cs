/*
 * Shows the house plan with an icon for each usable thing or task and a marker for the local
 * player. OnPush sets the look for the player's role and draws the icons through
 * UpdateDrawTaskiCon, which asks Draw about each thing in MapThings. While the screen is enabled,
 * task and sabotage events cause a redraw, and OnLateFrame moves the marker. The icons in listTask
 * are replaced on each redraw, but the marker is kept.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The doll's house with my tasks, what else can be used, and me.</summary>
public sealed class MiniMapScreen : PopUp
{
    const float kIcon = 62, kPulse = 0.5f;
    /// <summary>
    /// Half extents on the plan: 265 * 2.3 = 609.5 across and 180 * 2.3 = 414 up, so a dead
    /// player's marker at x = 700 is held at 609.5.
    /// </summary>
    static readonly Vector2 sGhostBounds = new Vector2(265, 180) * 2.3f;
    static readonly Color sRed = Color.Parse("#5A1230F2")!.Value, sGreen = Color.Parse("#12505AF2")!.Value;

    [Field] DollsHouse mHouse = null!;
    [Field] Image img_FullBg = null!;
    [Field] Template prfb_TaskiCon = null!, prfb_PlayeriCon = null!;
    [Field] Sprite spt_AdminiCon = null!, spt_CamsiCon = null!, spt_EmergencyiCon = null!, mRepairIcon = null!;
    [Field] Node mLeft = null!;
    [Field] Label mTaskLeft = null!;
    [Field] Skeleton mMe = null!;
    [Field] Button mCloseBtn = null!;

    readonly List<Node> listTask = [];
    /// <summary>
    /// Stays null until the first late frame in which the local figure exists. It is kept out of
    /// listTask so that a redraw doesn't destroy it.
    /// </summary>
    Node? mPlayer;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    public override void OnSetup() => mCloseBtn.Tapped += ClosedButtonOnTap;

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        img_FullBg.Color = Me is { IsDevil: true } ? sRed : sGreen;
        if (Me is { } me) AvatarManager.Instance.InitializeSpineCharacter(me.Avatar!, mMe, true);
        mMe.Play(0, "coin_think", true);
        UpdateDrawTaskiCon();
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        // Goes back to the map mode only if the mode is still the one set in OnPush and the match
        // is running, so a mode set by other code meanwhile is kept.
        if (Game.PlayerCanvasMode == PlayerCanvasMode.eInGameUI && Game.GameData.Game?.GameStatus == GameStatus.IN_PROGRESS)
            Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        QZ_GameEventHandler.Instance().OnMiniMapOpened?.Invoke(false);
    }

    protected override void OnLateFrame()
    {
        if (Game.GetMyClassicFigure() is not { } figure) return;
        if (mPlayer is null)
        {
            mPlayer = prfb_PlayeriCon.Make(mHouse.Plan);
            mPlayer.GetBelow<PlayerIcon>()?.SetPlayerColor(Me?.Avatar?.Color);
            mPlayer.ScaleTo(1.15f, 1.15f, kPulse).Loop(-1, LoopKind.Back);
        }
        var place = DollsHouse.PlaceOf(figure.Node.WorldPosition);
        // ghosts fly beyond the walls
        mPlayer.Rect!.Position = Me is { IsDead: true } ? Vector2.Clamp(place, -sGhostBounds, sGhostBounds) : place;
    }

    /// <summary>As things are now.</summary>
    public void UpdateDrawTaskiCon()
    {
        foreach (var icon in listTask) icon.Destroy();
        listTask.Clear();
        // The old icons are already gone here, so without a local player the plan stays empty.
        if (Me is not { } me) return;
        foreach (var thing in MapThings.All) Draw(thing, me);
        var tasks = InGameTaskManager.Instance?.listMyActiveTasks.Count ?? 0;
        mLeft.Active = me is { IsDevil: false, IsSpectator: false };
        mTaskLeft.Text = $"{tasks}";
        // Icons made by a redraw come after an existing marker, so it is moved behind them in the
        // order again. On the first draw there is no marker yet.
        mPlayer?.Index = int.MaxValue;
    }

    void Draw(ActionableObject thing, Player me)
    {
        // Devils in MURDER_MYSTERY also get icons for their own enabled, unfinished tasks, which
        // needn't be in listMyActiveTasks.
        var isTask = InGameTaskManager.Instance?.listMyActiveTasks.Exists(task => task.Enabled && task.Id == thing.TaskId) == true
            || (me.IsDevil && Game.Mode == GameMode.MURDER_MYSTERY
                && me.Tasks?.Exists(task => task is { Enabled: true, IsDone: false } && task.Id == thing.TaskId) == true);
        var isRepair = InGameTaskManager.Instance?.sabotageFixTasks.Any(fix => fix.Id == thing.TaskId) == true;
        // The button type goes before a repair: an ADMIN thing that is also a sabotage fix keeps
        // the admin sprite, yet still pulses below. A plain task gives null here and keeps the
        // template's own sprite.
        var special = thing.buttonType switch
        {
            ButtonType.EMERGENCY_MEETING => spt_EmergencyiCon,
            ButtonType.ADMIN => spt_AdminiCon,
            ButtonType.SECURITY_CAM => spt_CamsiCon,
            _ => isRepair ? mRepairIcon : null,
        };
        if (special is null && !isTask) return;
        var icon = prfb_TaskiCon.Make(mHouse.Plan);
        if (special is not null) icon.Get<Image>()!.Sprite = special;
        icon.Rect!.Size = new(kIcon);
        icon.Rect.Position = mHouse.PlaceOfIcon(thing.Node.WorldPosition, kIcon);
        // what I have to do catches the eye
        if (isTask || isRepair) icon.ScaleTo(1.2f, 1.2f, kPulse).Loop(-1, LoopKind.Back);
        listTask.Add(icon);
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is TaskCompletedEvent or SabotageDoneEvent or SabotageFixedEvent) Schedule(UpdateDrawTaskiCon, 0);
    }

    static void ClosedButtonOnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.CloseScreen(ScreenId.MiniMapnPopupId);
    }
}
