using Protocol.Rooms;

namespace Client;

/// <summary>One player at the top of the match screen: his face, his score, his lives, how long he is still out.</summary>
public sealed class PlayerHudiConPumbleWarScript : Component
{
    const float kDimmed = 0.8f;

    [Field] Node GrayBg = null!;
    [Field] Panel AvatarBg = null!;
    [Field] Node mOffline = null!;
    [Field] Image cooldownForSpawn = null!;
    [Field] Node mMeArrow = null!;
    [Field] Label playerScore = null!;
    [Field] Label cooldownTimer = null!;
    [Field] Image PlayerImage = null!;
    [Field] public PlayerLifeWidget mOtherLives = null!;
    [Field] Node mEliminatedBg = null!;
    [Field] PlayerLevelWidget mLevel = null!;

    string pId = "";
    bool coolingDown;
    float waitTime = 3;
    int mShownSecond;
    Actor? player;

    static GameManager Game => GameManager.GetInstance();

    public Actor? GetActor() => player;

    public void SetPlayeriCon(Actor player)
    {
        (this.player, pId) = (player, player.Id);
        mMeArrow.Active = HeroCast.IsMine(player);
        PlayerImage.Sprite = HeroFaces.Of(player);
        // everybody looks at the score in the middle
        if (TeamSides.ShownSquadOf(player) == TeamSides.kRed) PlayerImage.Node.Scale = new(-1, 1);
        AvatarBg.Color = TeamSides.LightColorOf(player);
        cooldownForSpawn.Color = AvatarBg.Color * new Color(kDimmed, kDimmed, kDimmed, kDimmed);
        mOtherLives.SetLife(player);
        mLevel.SetStarInfo(HeroCast.LevelOf(player));
        UpdateScore(player);
    }

    public void UpdateStatus(Actor actor, bool isDc)
    {
        if (actor.Id != pId) return;
        player = actor;
        UpdateScore(actor);
        mOffline.Active = isDc;
        mEliminatedBg.Active = Game.IsLive && actor.GetNumberOfLives() < 1;
        if (actor.GetPlayerStats() is not { isKilled: true } || mEliminatedBg.Active) StopSpawnTimer();
        else if (!coolingDown) StartSpawnTimer(actor);
    }

    protected override void OnFrame()
    {
        if (!coolingDown) return;
        cooldownForSpawn.Fill = MathF.Max(0, cooldownForSpawn.Fill - Clock.Delta / waitTime);
        int second = (int)MathF.Ceiling(waitTime * cooldownForSpawn.Fill);
        if (second <= 0) StopSpawnTimer();
        else if (second != mShownSecond) cooldownTimer.Text = $"{mShownSecond = second}s";
    }

    void UpdateScore(Actor actor) => playerScore.Text = $"{actor.GetScore()}";

    void StartSpawnTimer(Actor actor)
    {
        if (actor.GetRespawnTimer() is { TimeLeft: > 0 } timer) waitTime = timer.TimeLeft / 1000f;
        cooldownForSpawn.Fill = 1;
        ShowWait(true);
    }

    void StopSpawnTimer() => ShowWait(false);

    void ShowWait(bool waits)
    {
        coolingDown = cooldownForSpawn.Node.Active = cooldownTimer.Node.Active = waits;
        GrayBg.Active = waits || mOffline.Active || mEliminatedBg.Active;
    }
}
