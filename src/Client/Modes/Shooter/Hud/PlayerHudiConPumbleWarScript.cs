using Protocol.Rooms;

namespace Client;

/// <summary>A player at the top of the match screen: face, score, lives, and seconds until the respawn.</summary>
public sealed class PlayerHudiConPumbleWarScript : ActorCompListener
{
    const float kDimFactor = 0.8f, kLostLifeTime = 1, kLostLifeFadeTime = 0.25f;
    static readonly Vector2 sLostLifeFrom = new(-112, 25), sLostLifeTo = new(-80, -120);

    [Field] Node GrayBg = null!;
    [Field] Panel AvatarBg = null!;
    [Field] Node mOffline = null!;
    [Field] Image cooldownForSpawn = null!;
    /// <summary>The frame around the face.</summary>
    [Field] Graphic mMeArrow = null!;
    [Field] Node mMeArrowArrow = null!;
    [Field] Label playerScore = null!;
    [Field] Label cooldownTimer = null!;
    [Field] Image PlayerImage = null!;
    [Field] HeartSkin heartSkin = null!;
    [Field] Node mOtherLives = null!;
    [Field] Image imgOtherLivesBgInner = null!;
    [Field] public Image imgOtherLivesBgOutter = null!;
    [Field] Label txtOtherNumberOfLives = null!;
    [Field] Image imgReduceOutterheart = null!;
    [Field] Image imgReduceInnerHeart = null!;
    [Field] Label txtReduceLife = null!;
    [Field] FadeGroup cgReduceLife = null!;
    [Field] Node mEliminatedBg = null!;
    [Field] PlayerLevelWidget mLevel = null!;

    string pId = "";
    bool coolingDown;

    /// <summary>Seconds that the countdown to the respawn takes. Until the room sends a new time, the last one counts.</summary>
    float waitTime = 3;

    int mShownSecond, mLives;
    Actor? player;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True once <see cref="UpdateLives"/> has found that the player has no lives left.</summary>
    bool IsEliminated => mEliminatedBg.Active;

    public Actor? GetActor() => player;

    public void SetPlayeriCon(Actor player)
    {
        this.player = player;
        pId = player.Id;
        mLives = player.GetNumberOfLives();
        mMeArrow.Color = PlayerPresentation.FrameColorOf(player);
        mMeArrowArrow.Active = PlayerPresentation.IsMine(player);
        ShowHero(player);
        heartSkin.Paint(imgOtherLivesBgInner, imgOtherLivesBgOutter, player);
        heartSkin.Paint(imgReduceInnerHeart, imgReduceOutterheart, player);
        // All faces look at the score in the middle.
        if (player.PlayerIds()?.SquadId == TeamSides.kRed) PlayerImage.Node.Scale = new(-1, 1);
        AvatarBg.Color = TeamSides.LightColorOf(player);
        cooldownForSpawn.Color = AvatarBg.Color * new Color(kDimFactor, kDimFactor, kDimFactor, kDimFactor);
        UpdateScore(player);
        LivesGameObject();
    }

    public void UpdateStatus(Actor actor, bool isDc)
    {
        if (actor.Id.Text != pId) return;
        UpdateScore(actor);
        mOffline.Active = isDc;
        // "IsLive" means that the number of lives is limited.
        if (Game.IsLive) UpdateLives();
        bool willRespawn = actor.GetCTFPlayer() is { isKilled: true } && !IsEliminated;
        // Even if no timer runs, this updates the grey background, which marks players who are offline or eliminated.
        if (!willRespawn) StopSpawnTimer();
        else if (!coolingDown) StartSpawnTimer(actor);
    }

    protected override void OnCreated()
    {
        cgReduceLife.Alpha = 0;
        mOffline.Active = false;
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.LIVE && e.ActorId == pId) UpdateLives();
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.actorId != pId || e.CompUpdated.Type is not (Types.HERO or Types.TIMER)) return;
        if (Game.GameData.State.GetActorPlayer(pId) is not { } present) return;
        if (e.CompUpdated.Type == Types.HERO) ShowHero(present);
        // A player who opens the list of heroes may have to wait longer for their respawn.
        else if (e.CompUpdated.Id == Ids.RESPAWN_TIMER && present.GetRespawnTimer() is { TimeLeft: > 0 }) StartSpawnTimer(present);
    }

    protected override void OnFrame()
    {
        if (!coolingDown) return;
        cooldownForSpawn.Fill = MathF.Max(0, cooldownForSpawn.Fill - Clock.Delta / waitTime);
        int second = (int)MathF.Ceiling(waitTime * cooldownForSpawn.Fill);
        if (second <= 0)
        {
            StopSpawnTimer();
        }
        else if (second != mShownSecond)
        {
            mShownSecond = second;
            cooldownTimer.Text = $"{second}s";
        }
    }

    void ShowHero(Actor actor)
    {
        player = actor;
        DrawAvatarByImage();
        mLevel.SetStarInfo(PlayerPresentation.LevelOf(actor));
    }

    void DrawAvatarByImage() => PlayerImage.Sprite = HeroFaces.Of(player);

    void UpdateScore(Actor actor) => playerScore.Text = $"{actor.GetScore()}";

    /// <summary>Shows the lives if players have a limited number of them.</summary>
    void LivesGameObject() => mOtherLives.Active = cgReduceLife.Node.Active = Game.IsLive;

    /// <summary>Updates the number of lives. A player who has left keeps the last known number.</summary>
    void UpdateLives()
    {
        if (Game.GameData.State.GetActorPlayer(pId) is not { } present) return;
        player = present;
        int lives = present.GetNumberOfLives();
        if (lives < mLives) ReduceLiveAnim(mLives - lives);
        mLives = lives;
        txtOtherNumberOfLives.Text = $"{lives}";
        mEliminatedBg.Active = Game.IsLive && lives < 1;
    }

    void ReduceLiveAnim(int lost)
    {
        Tween.StopAll(cgReduceLife.Node);
        txtReduceLife.Text = $"-{lost}";
        cgReduceLife.Rect.Position = sLostLifeFrom;
        cgReduceLife.Alpha = 1;
        cgReduceLife.Rect.SlideTo(sLostLifeTo.X, sLostLifeTo.Y, kLostLifeTime);
        cgReduceLife.FadeTo(0, kLostLifeFadeTime).After(kLostLifeTime - kLostLifeFadeTime);
    }

    void StartSpawnTimer(Actor actor)
    {
        if (actor.GetRespawnTimer() is { TimeLeft: > 0 } timer) waitTime = timer.TimeLeft / 1000f;
        cooldownForSpawn.Fill = 1;
        coolingDown = cooldownForSpawn.Node.Active = cooldownTimer.Node.Active = true;
        SetGrayBg(isActive: true);
    }

    void StopSpawnTimer()
    {
        coolingDown = cooldownForSpawn.Node.Active = cooldownTimer.Node.Active = false;
        SetGrayBg(mOffline.Active || IsEliminated);
    }

    void SetGrayBg(bool isActive) => GrayBg.Active = isActive;
}
