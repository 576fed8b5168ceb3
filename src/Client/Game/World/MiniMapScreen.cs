using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The map with the player's tasks, other objects that can be used, and the player's position.</summary>
public sealed class MiniMapScreen : PopUp
{
    const float kIconSize = 62, kItemSize = 34, kSmallRoomIconSize = 46, kPulseTime = 0.5f, kPulseScale = 1.2f, kHeadPulseScale = 1.15f, kShrinkTime = 0.7f;

    /// <summary>Greatest distances of a ghost's icon from the middle of the map, sideways and upwards.</summary>
    static readonly Vector2 sGhostBounds = new Vector2(265, 180) * DollsHouse.kMapScale;

    [Field] DollsHouse mHouse = null!;
    [Field] Image img_FullBg = null!, mStars = null!;
    [Field] Node mCard = null!;
    [Field] Template prfb_TaskiCon = null!, prfb_PlayeriCon = null!, prfb_DevilHead = null!;
    [Field] Sprite spt_AdminiCon = null!, spt_CamsiCon = null!, spt_EmergencyiCon = null!, mRepairIcon = null!;
    [Field] Sprite spt_marblesiCon = null!, spt_cookiesiCon = null!, spt_buzzeriCon = null!;
    [Field] Node mLeft = null!;
    [Field] Label mTaskLeft = null!, mNote = null!;
    [Field] Skeleton mMe = null!;
    [Field] Button mCloseBtn = null!;

    readonly List<Node> listTask = [];
    Node? mPlayer;
    bool mIsShrinking;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    public override void OnSetup() => mCloseBtn.Tapped += ClosedButtonOnTap;

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.HoldMe(this);
        mIsShrinking = false;
        mCloseBtn.Node.Active = true;
        mCard.Position = default;
        mCard.Scale = Vector2.One;
        mStars.Alpha = 1;
        img_FullBg.Color = DollsHouse.Backdrop;
        if (Me is { } me) AvatarManager.Instance.InitializeSpineCharacter(me.Avatar!, mMe, applySkin: true);
        mMe.Play(track: 0, "coin_think", loop: true);
        if (Game.GetMyClassicFigure() is { } figure) mHouse.ShowMeAt(figure.Node.WorldPosition);
        UpdateDrawTaskiCon();
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        Game.ReleaseMe(this);
        QZ_GameEventHandler.Instance().TriggerOnMiniMapOpened(isOpen: false);
    }

    protected override void OnLateFrame()
    {
        if (Game.GetMyClassicFigure() is not { } figure) return;
        if (mPlayer is null)
        {
            mPlayer = MakeMe(prfb_PlayeriCon, prfb_DevilHead, mHouse.Plan);
            mPlayer.ScaleTo(kHeadPulseScale, kHeadPulseScale, kPulseTime).Loop(times: -1, LoopKind.Back);
        }
        var place = DollsHouse.PlaceOf(figure.Node.WorldPosition);
        // Ghosts can leave the house, but their icon stays on the map.
        mPlayer.Rect!.Position = Me is { IsDead: true } ? Vector2.Clamp(place, -sGhostBounds, sGhostBounds) : place;
    }

    /// <summary>Creates the player's head for a map. Seekers have horns.</summary>
    public static Node MakeMe(Template head, Template devilHead, Node plan)
    {
        bool isSeeker = Me is { IsDevil: true } && MatchTraits.Current.Hunters == HunterKind.Seekers;
        var icon = (isSeeker ? devilHead : head).Make(plan);
        if (isSeeker) icon.GetBelow<DevilIcon>()?.SetPlayerColor(ClassicFigure.ColorOf(Me!));
        else icon.GetBelow<PlayerIcon>()?.SetPlayerColor(Me?.Avatar?.Color);
        return icon;
    }

    /// <summary>Redraws the icons on the map, and updates the number of tasks left. Called when the map opens and when the tasks have changed.</summary>
    public void UpdateDrawTaskiCon()
    {
        foreach (var icon in listTask) icon.Destroy();
        listTask.Clear();
        if (MatchFamilies.Current is not { } family) return;
        foreach (var sign in family.MapSigns) Draw(sign);
        mLeft.Active = family.TasksLeft != null;
        mTaskLeft.Text = $"{family.TasksLeft}";
        mNote.Text = family.MapNote;
        // The player's head comes in front of all icons.
        mPlayer?.Index = int.MaxValue;
    }

    void Draw(MapSign sign)
    {
        var icon = prfb_TaskiCon.Make(mHouse.Plan);
        if (IconOf(sign.Kind) is { } sprite) icon.Get<Image>()!.Sprite = sprite;
        float size = SizeOf(sign.Kind);
        icon.Rect!.Size = new(size);
        // Icons of things to do pulse, to attract attention.
        float largestSize = sign.IsToDo ? size * kPulseScale : size;
        icon.Rect.Position = mHouse.PlaceOfIcon(sign.At, new(largestSize), listTask);
        if (sign.IsToDo) icon.ScaleTo(kPulseScale, kPulseScale, kPulseTime).Loop(times: -1, LoopKind.Back);
        listTask.Add(icon);
    }

    static float SizeOf(MapSignKind kind)
    {
        if (kind is MapSignKind.Marble or MapSignKind.Cookie) return kItemSize;
        return DollsHouse.IsPrison ? kSmallRoomIconSize : kIconSize;
    }

    Sprite? IconOf(MapSignKind kind) => kind switch
    {
        MapSignKind.Repair => mRepairIcon,
        MapSignKind.Bell => spt_EmergencyiCon,
        MapSignKind.Admin => spt_AdminiCon,
        MapSignKind.Cameras => spt_CamsiCon,
        MapSignKind.Buzzer or MapSignKind.Alarm => spt_buzzeriCon,
        MapSignKind.Marble => spt_marblesiCon,
        MapSignKind.Cookie => spt_cookiesiCon,
        // The template already shows the icon of a task.
        _ => null,
    };

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        // Waits until the other listeners have updated the tasks.
        if (gameEvent is TaskCompletedEvent or SabotageDoneEvent or SabotageFixedEvent or SquidIslandDataUpdatedEvent) Schedule(UpdateDrawTaskiCon, after: 0);
    }

    void ClosedButtonOnTap()
    {
        if (mIsShrinking) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        // The flag is set once the map has been closed in this match.
        if (InGameTaskList.Shown is { } pad && !Game.ProfileManager.isShowTwoOptionsButton) Run(ShowMinimizeOrMazimizeAnim(pad));
        else UIManager.Instance.CloseScreen(ScreenId.MiniMapnPopupId);
    }

    /// <summary>Lets the map shrink into the task list, which then shows a small map. Called only the first time that the map is closed in a match.</summary>
    IEnumerator ShowMinimizeOrMazimizeAnim(InGameTaskList pad)
    {
        mIsShrinking = Game.ProfileManager.isShowTwoOptionsButton = true;
        mCloseBtn.Node.Active = false;
        var to = pad.MapButtonPosition;
        img_FullBg.FadeTo(0, kShrinkTime);
        mStars.FadeTo(0, kShrinkTime);
        mCard.ScaleTo(0, 0, kShrinkTime).With(Ease.InQuad);
        yield return mCard.FlyTo(to.X, to.Y, kShrinkTime).With(Ease.InQuad);
        if (pad.IsAlive()) pad.ShowView(map: true);
        UIManager.Instance.CloseScreen(ScreenId.MiniMapnPopupId, playAnimation: false);
    }
}
