/*
 * Keeps one row of the squad panel in step with its player. SetSquadDetail comes first: it stores
 * the actor and id on which the handlers rely, and draws the starting state. From then on, the
 * OnActorComp handlers refresh health, knock-outs, the down state and the revival ring, while
 * pings arrive through Game.RaiseEvent. The signs for down, disconnected and dead share
 * imgStatusBg, so the order in which methods switch it decides which one is seen.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A member of the local player's squad: face, number, name, knock-outs, health and pings.</summary>
public sealed class SquadDetailScript : ActorCompListener
{
    const float kLowHealth = 0.33f, kGoneAlpha = 0.5f, kFadeTime = 0.5f, kPingDistance = 2;
    static readonly Color sAlarmColor = new(1, 0, 0);

    [Field] FadeGroup canvasGroup = null!;
    [Field] Node PingMsgHolder = null!;
    [Field] Template prfb_PingMsg = null!;
    [Field] Image imgPingicon = null!;
    [Field] Image PlayerImage = null!;
    [Field] List<Graphic> listInnerBg = [];
    [Field] Label txtPlayerIndex = null!;
    [Field] Image imgStatusBg = null!;
    [Field] Image imgRevivingFiller = null!;
    [Field] Label mTimeOnGround = null!;
    [Field] Sprite sprDownStatel = null!;
    [Field] Sprite sprDisconnected = null!;
    [Field] Sprite sprDead = null!;
    [Field] List<Graphic> listOuterProgressBg = [];
    [Field] Graphic ProgressInsideBg = null!;
    [Field] Label txtPlayerName = null!;
    [Field] Label txtKillCount = null!;
    [Field] Image imgProgressBar = null!;
    [Field] Color cMeBar = Color.White;
    [Field] Color cMeFill = Color.White;
    [Field] Color cOthrBar = Color.White;
    [Field] Color cOthrFill = Color.White;
    [Field] float fTimerToHidePingiCon = 10;

    /// <summary>
    /// The ping message on display. ListenToEvents destroys the earlier one before it makes the
    /// next, so a row holds one at most.
    /// </summary>
    Node? goPingMsg;
    string sActorId = "";
    Actor actor = null!;
    SquadBattleRoyalInfo squadColorInfo = null!;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    /// <summary>
    /// Looked up anew at each use. While there is no figure, HealthShare gives 0 and pings get no
    /// mark in the world.
    /// </summary>
    PWPlayerController? Controller => Game.GetPWPlayerController(sActorId);
    Color TrackColor => actor.IsMe() ? cMeBar : cOthrBar;

    public void SetSquadDetail(Actor actor, SquadBattleRoyalInfo squadColorInfo)
    {
        this.squadColorInfo = squadColorInfo;
        sActorId = actor.Id;
        this.actor = actor;
        SetAvatarHolder();
        SetProgressHolder();
        SetColor();
        SetHealthColor();
        // A player who rejoins a running match may find a squad mate down.
        if (actor.IsDown()) SetHealthBarOutterColorDownState();
        // Runs last because a player who has left or has no lives must end up with that sign and
        // an empty bar, whatever the calls above have drawn.
        UpdateInfos(sActorId);
    }

    /// <summary>Updates the number of knock-outs, and whether the player has left the match or is eliminated.</summary>
    public void UpdateInfos(string id)
    {
        txtKillCount.Text = $"{actor.GetPlayerStats()?.totalKill ?? 0}";
        bool hasLeft = Room.FindOne(Types.LEFT_PLAYER, id) is not null;
        if (!hasLeft && actor.GetNumberOfLives() > 0) return;
        // Nothing else reports that the ping of a player who has left is over.
        if (hasLeft) CheckPointManagerScript.Instance?.DeleteArrrowByPlayerId(id);
        // Has to come before the sign is set, since it switches imgStatusBg off. If the player has
        // both left and run out of lives, the sign for having left wins.
        SetHealthBarOutterColorAfterRevive();
        imgStatusBg.Node.Active = true;
        imgStatusBg.Sprite = hasLeft ? sprDisconnected : sprDead;
        canvasGroup.Alpha = kGoneAlpha;
        // Takes back the alarm colour, which UpdatePlayerHealth sets for a share of 0 just before
        // this method runs.
        ProgressInsideBg.Color = TrackColor;
        ShowHealth(0);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Paired with the removal in OnDisabled, so that a row switched off and on again handles
        // each ping once.
        Game.RaiseEvent += ListenToEvents;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Game.RaiseEvent -= ListenToEvents;
    }

    protected override void OnFrame() => mTimeOnGround.Text = Room.GetActorPlayer(sActorId).TimeOnGround();

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.actorId != sActorId || e.CompUpdated.Type is not (Types.PLAYER_HEALTH or Types.PLAYER_STATS or Types.LIVE)) return;
        if (!Room.IsMatchRunning()) return;
        // Health goes first: it fetches the current actor, from which UpdateInfos then reads
        // knock-outs and lives. UpdateInfos may also overrule the bar that was just drawn.
        UpdatePlayerHealth(sActorId);
        UpdateInfos(sActorId);
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.ActorId != sActorId) return;
        if (e.CompAdded.Type == Types.PLAYER_DOWN) SetHealthBarOutterColorDownState();
        else if (e.CompAdded is { Id: Ids.PLAYER_REVIVE_TIMER, Data: Protocol.Rooms.Acs.Timer timer })
        {
            // The ring starts where the timer already stands: with 2000 of 5000 ms left, it begins
            // at 1 - 0.4 = 0.6 and fills the rest in 2 seconds. A full time of 0 would break the
            // division, so it starts empty.
            float shareDone = timer.TimeFull > 0 ? 1 - (float)timer.TimeLeft / timer.TimeFull : 0;
            ShowRevivingTimer(shareDone, timer.TimeLeft / 1000f);
        }
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.actorId != sActorId) return;
        if (e.CompRemoved.Type == Types.PLAYER_DOWN)
        {
            SetHealthBarOutterColorAfterRevive();
            Node.Punch(new(0.08f, 0.08f), time: 0.35f);
            // The player may have been eliminated, or have left, instead of being revived.
            UpdateInfos(sActorId);
        }
        // If the helper walks away, the ring must not go on filling.
        else if (e.CompRemoved is { Type: Types.TIMER, Id: Ids.PLAYER_REVIVE_TIMER }) HideRevivingTimer();
        else if (e.CompRemoved is { Type: Types.TIMER, Id: Ids.IN_GAME_PING_MESSAGE_TIMER }) CheckPointManagerScript.Instance?.DeleteArrrowByPlayerId(sActorId);
    }

    /// <summary>
    /// A buffer for one collider is enough, because the only question is whether there is any.
    /// </summary>
    static bool IsColliedHere(Vector2 place) => Physics.Overlap(place, radius: 1, new Collider[1], Layers.Of("World")) > 0;

    /// <summary>A place next to the character: if possible a free one, preferably in front of it.</summary>
    static Vector2 FreePlaceBeside(PWPlayerController sender)
    {
        var at = sender.Node.WorldPosition;
        float ahead = sender.Node.Get<Facing>() is { FacesRight: true } ? kPingDistance : -kPingDistance;
        // For a character that faces right, ahead is 2, so the order is (2, 0), (-2, 0), (-2, 2),
        // (-2, -2). If all four are blocked, (2, -2) is returned untested, so the ping gets a
        // place in any case.
        Vector2[] offsets = [new(ahead, 0), new(-ahead, 0), new(-ahead, kPingDistance), new(-ahead, -kPingDistance)];
        foreach (var offset in offsets)
            if (!IsColliedHere(at + offset)) return at + offset;
        return at + new Vector2(ahead, -kPingDistance);
    }

    void SetAvatarHolder()
    {
        PlayerImage.Sprite = HeroFaces.Of(actor);
        txtPlayerIndex.Text = $"{PlayerPresentation.NumberInMySquad(actor)}";
        imgStatusBg.Node.Active = false;
    }

    void SetProgressHolder()
    {
        QZ_UtilityClass.ShowName(txtPlayerName, actor.Avatar()?.DisplayName ?? "");
        // The bar starts empty and, after a delay of kFadeTime, grows to the current health.
        imgProgressBar.Fill = 0;
        imgProgressBar.FillTo(HealthShare(), kFadeTime).After(kFadeTime).With(Ease.InQuint);
    }

    void SetColor()
    {
        foreach (var back in listInnerBg) back.Color = GetTopColor();
    }

    Color GetTopColor() => SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadHudColor, actor);

    void SetHealthColor()
    {
        // Whitens the rim too, so SetSquadDetail must call this before it marks a player as down,
        // or the red rim would be lost.
        Outline(Color.White);
        ProgressInsideBg.Color = TrackColor;
        imgProgressBar.Color = actor.IsMe() ? cMeFill : cOthrFill;
    }

    float HealthShare()
    {
        if (actor.GetNumberOfLives() < 1 || Controller is not { } figure) return 0;
        // At least 1, so that a maximum of 0 can't cause a division by zero. For example, 30 of
        // 120 gives 0.25, and health above the maximum is cut to 1.
        float maximum = MathF.Max(1, figure.InputController.PlayerHealth.Maximum);
        float current = actor.GetHealth()?.health ?? 0;
        return Math.Clamp(current / maximum, 0, 1);
    }

    void UpdatePlayerHealth(string id)
    {
        // If the room no longer finds the actor, the last known one stays, so the field doesn't
        // become null.
        actor = Room.GetActorPlayer(id) ?? actor;
        float share = HealthShare();
        ShowHealth(share);
        SetProgressBarInsideColor(share);
    }

    void ShowHealth(float share)
    {
        // Stops an earlier fill, including the delayed one from SetProgressHolder, which would
        // otherwise pull the bar towards an outdated share.
        Tween.StopAll(imgProgressBar.Node);
        imgProgressBar.FillTo(share, kFadeTime);
    }

    /// <summary>
    /// A share of 0.25 gives the alarm colour and 0.5 the track colour; exactly kLowHealth still
    /// counts as low. The alarm keeps the present opacity of the background.
    /// </summary>
    void SetProgressBarInsideColor(float fraction) =>
        ProgressInsideBg.Color = fraction <= kLowHealth ? sAlarmColor with { A = ProgressInsideBg.Alpha } : TrackColor;

    void ShowRevivingTimer(float fillAmount, float seconds)
    {
        Tween.StopAll(imgRevivingFiller.Node);
        imgRevivingFiller.Fill = fillAmount;
        imgRevivingFiller.Node.Active = true;
        // Linear, so that the ring keeps pace with the timer and is full when the time is up.
        imgRevivingFiller.FillTo(1, seconds).With(Ease.Linear);
    }

    void HideRevivingTimer()
    {
        Tween.StopAll(imgRevivingFiller.Node);
        imgRevivingFiller.Fill = 0;
        imgRevivingFiller.Node.Active = false;
    }

    void SetHealthBarOutterColorDownState()
    {
        imgStatusBg.Node.Active = true;
        // ShowPingiCon compares with this sprite to find out whether the player is down, so it
        // serves as state and not only as a picture.
        imgStatusBg.Sprite = sprDownStatel;
        Outline(sAlarmColor);
        PlayerImage.Node.Shake(strength: 8, time: 0.4f);
    }

    /// <summary>Removes what shows that the player is down. Called when they were revived, and when they are eliminated or leave.</summary>
    void SetHealthBarOutterColorAfterRevive()
    {
        imgStatusBg.Node.Active = false;
        Outline(Color.White);
        HideRevivingTimer();
    }

    void Outline(Color color)
    {
        foreach (var rim in listOuterProgressBg) rim.Color = color;
    }

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is not PingMsgEvent { PingMessage: { } message } || message.PlayerId.Text != sActorId) return;
        var item = PingChatManager.GetInstance().GetItemById(message.Id);
        var sprite = IconManager.Instance.GetIconSprite(item?.ImageName);
        goPingMsg?.Destroy();
        // The previous icon may still have a fade-out waiting, which would hide the new icon too
        // early.
        Tween.StopAll(imgPingicon.Node);
        imgPingicon.Alpha = 0;
        goPingMsg = prfb_PingMsg.Make(PingMsgHolder);
        // The icon doesn't appear yet: ShowPingiCon runs when PingMsgScript calls back. For an
        // unknown ping, item is null, and the message is shown without a colour and gets no mark
        // in the world.
        goPingMsg.Get<PingMsgScript>()!.SetPingMsg(message.Message, sprite, () => ShowPingiCon(sprite), item?.Color ?? "");
        // The ping "follow me" marks no place: its icon moves along above the character.
        if (item is { MarksLocation: true } && !PingChatManager.IsFollowPing(item.Id) && Controller is { } figure)
            CheckColliderAndPlace(message, figure, sprite, item.Color);
    }

    void ShowPingiCon(Sprite? sprite)
    {
        goPingMsg?.Destroy();
        // Both conditions are needed, because the down sprite stays assigned after a revival has
        // merely hidden imgStatusBg. While the player is down, no ping icon is shown.
        bool isDown = imgStatusBg.Node.Active && imgStatusBg.Sprite == sprDownStatel;
        if (isDown) return;
        imgPingicon.Sprite = sprite;
        imgPingicon.FadeTo(1, kFadeTime);
        imgPingicon.FadeTo(0, kFadeTime).After(fTimerToHidePingiCon);
    }

    void CheckColliderAndPlace(PingMessage message, PWPlayerController controller, Sprite? sprite, string sColor)
    {
        // A ping sent without a position is marked next to its sender.
        Vector2 place = message.Pos == PingMessage.NoPosition ? FreePlaceBeside(controller) : message.Pos;
        CheckPointManagerScript.Instance?.AddArrrowToPos(actor, place, sprite, sColor);
    }
}
