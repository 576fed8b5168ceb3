using Protocol.Rooms;

namespace Client;

/// <summary>One member of my squad: face, place, name, knock-outs, health, and what he calls to us.</summary>
public sealed class SquadDetailScript : ActorCompListener
{
    const float kLow = 0.33f, kGone = 0.5f, kFades = 0.5f, kFollows = 8;

    [Field] FadeGroup canvasGroup = null!;
    [Field] PingMsgScript mPingMsg = null!;
    [Field] Image imgPingicon = null!;
    [Field] Image PlayerImage = null!;
    [Field] List<Graphic> listInnerBg = [];
    [Field] Label txtPlayerIndex = null!;
    [Field] Image imgStatusBg = null!;
    [Field] Image imgRevivingFiller = null!;
    [Field] Sprite sprDownStatel = null!;
    [Field] Sprite sprDisconnected = null!;
    [Field] Sprite sprDead = null!;
    /// <summary>Shown while he is down.</summary>
    [Field] Node mAlarm = null!;
    [Field] Label txtPlayerName = null!;
    [Field] Label txtKillCount = null!;
    [Field] Bar imgProgressBar = null!;
    [Field] Color cMeFill = Color.White;
    [Field] Color cOthrFill = Color.White;
    [Field] Color mLowFill = Color.White;
    [Field] float fTimerToHidePingiCon = 10;

    string sActorId = "";
    int mKills = -1;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    PWPlayerController? Controller => Game.GameObjectData.PWPlayerDict.GetValueOrDefault(sActorId) as PWPlayerController;

    public void SetSquadDetail(Actor actor, SquadBattleRoyalInfo squadColorInfo)
    {
        sActorId = actor.Id;
        PlayerImage.Sprite = HeroFaces.Of(actor);
        txtPlayerIndex.Text = $"{(Room.GetMySquadPlayers() ?? []).FindIndex(member => member.Id == sActorId) + 1}";
        txtPlayerName.Text = HeroCast.NameOf(actor);
        foreach (var back in listInnerBg) back.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadHudColor, actor);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.RaiseEvent += ListenToEvents;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Game.RaiseEvent -= ListenToEvents;
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.actorId == sActorId && e.CompRemoved is { Type: Types.TIMER, Id: Ids.IN_GAME_PING_MESSAGE_TIMER }) CheckPointManagerScript.Instance?.DeleteArrrowByPlayerId(sActorId);
    }

    protected override void OnFrame()
    {
        Actor? gone = Room.FindOne(Types.LEFT_PLAYER, sActorId);
        if ((Room.FindOne(Types.PLAYER, sActorId) ?? gone) is not { } actor) return;
        bool isOut = actor.GetNumberOfLives() < 1, isDown = !isOut && actor.IsDown();
        UpdateInfos(actor, gone is not null ? sprDisconnected : isOut ? sprDead : isDown ? sprDownStatel : null);
        UpdatePlayerHealth(actor, isOut, isDown);
        var timer = isDown ? actor.GetTimer(Ids.PLAYER_REVIVE_TIMER) : null;
        imgRevivingFiller.Fill = timer is { TimeFull: > 0 } ? 1 - (float)timer.TimeLeft / timer.TimeFull : 0;
    }

    void UpdatePlayerHealth(Actor actor, bool isOut, bool isDown)
    {
        float share = isOut || Controller is not { } figure ? 0 : Math.Clamp((actor.GetHealth()?.health ?? 0) / MathF.Max(1, figure.InputController.PlayerHealth.Maximum), 0, 1);
        imgProgressBar.Value += (share - imgProgressBar.Value) * MathF.Min(1, kFollows * Clock.Delta);
        imgProgressBar.Color = isDown || share <= kLow ? mLowFill : actor.IsMe() ? cMeFill : cOthrFill;
    }

    void UpdateInfos(Actor actor, Sprite? status)
    {
        int kills = actor.GetPlayerStats()?.totalKill ?? 0;
        if (kills != mKills) txtKillCount.Text = $"{mKills = kills}";
        if (status == imgStatusBg.Sprite) return;
        imgStatusBg.Sprite = status;
        mAlarm.Active = status == sprDownStatel;
        canvasGroup.Alpha = status is null || mAlarm.Active ? 1 : kGone;
        Node.Punch(new(0.08f, 0.08f), 0.35f);
    }

    void ListenToEvents(string name, CoreEvent? told)
    {
        if (told is not PingMsgEvent { PingMessage: { } message } || message.PlayerId != sActorId) return;
        var item = PingChatManager.GetInstance().GetItemById(message.Id);
        var sprite = IconManager.Instance.GetIconSprite(item?.ImageName);
        Tween.StopAll(imgPingicon.Node);
        imgPingicon.Alpha = 0;
        mPingMsg.SetPingMsg(message.Message, sprite, () => ShowPingiCon(sprite), item?.Color ?? "");
        if (item is { MarksLocation: true } && !PingChatManager.IsFollowPing(item.Id) && Controller is { Player: { } sender } figure)
            CheckPointManagerScript.Instance?.AddArrrowToPos(sender, message.Pos != Vector2.Zero ? message.Pos : CheckColliderAndPlace(figure), sprite);
    }

    void ShowPingiCon(Sprite? sprite)
    {
        if (mAlarm.Active) return;
        imgPingicon.Sprite = sprite;
        imgPingicon.FadeTo(1, kFades);
        imgPingicon.FadeTo(0, kFades).After(fTimerToHidePingiCon);
    }

    /// <summary>A free place beside who calls, rather before him than behind him.</summary>
    static Vector2 CheckColliderAndPlace(PWPlayerController sender)
    {
        float ahead = sender.Node.Get<Facing>() is { FacesRight: true } ? 2 : -2;
        foreach (var offset in (Vector2[])[new(ahead, 0), new(-ahead, 0), new(-ahead, 2), new(-ahead, -2)])
            if (!IsColliedHere(sender.Node.WorldPosition + offset)) return sender.Node.WorldPosition + offset;
        return sender.Node.WorldPosition + new Vector2(ahead, -2);
    }

    static bool IsColliedHere(Vector2 place) => Physics.Overlap(place, 1, new Collider[1], Layers.Of("World")) > 0;
}
