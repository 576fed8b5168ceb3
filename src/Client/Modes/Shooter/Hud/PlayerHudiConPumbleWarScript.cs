using Protocol.Rooms;

namespace Client;

/// <summary>One player at the top of the match screen: his face, his score, how long he is still out.</summary>
public sealed class PlayerHudiConPumbleWarScript : Component
{
    [Field] Node GrayBg = null!;
    [Field] Panel AvatarBg = null!;
    [Field] Node mOffline = null!;
    [Field] Label cooldownTimer = null!;
    [Field] Node? mMeFrame;
    [Field] Label? playerScore;
    [Field] Image PlayerImage = null!;
    [Field] Node mOtherLives = null!;
    [Field] Label txtOtherNumberOfLives = null!;

    string pId = "";
    float mBackAt;
    int mShown;

    public Actor? player { get; private set; }
    public Actor? GetActor() => player;
    public Node LivesMark => mOtherLives;

    static GameManager Game => GameManager.GetInstance();

    public void SetPlayeriCon(Actor player)
    {
        (this.player, pId) = (player, player.Id);
        bool mine = player.IsMe() && !player.IsSpectator();
        if (mMeFrame is not null) mMeFrame.Active = mine;
        PlayerImage.Sprite = HeroFaces.Of(player);
        bool isBlue = Game.isSwitchTeamColor ? player.IsInMySquad() : player.PlayerIds()?.SquadId != "sR";
        AvatarBg.Color = Util.GetColor(GameManager.GetPumbleWarSquardLiteColorCode(isBlue ? "sB" : "sR"));
        mOtherLives.Active = Game.IsLive;
        UpdateScore(player);
    }

    public void UpdateStatus(Actor actor, bool isDc)
    {
        if (actor.Id != pId) return;
        player = actor;
        UpdateScore(actor);
        mOffline.Active = isDc;
        bool isOut = Game.IsLive && actor.GetNumberOfLives() < 1;
        if (actor.GetPlayerStats() is { isKilled: true } && !isOut) StartSpawnTimer(actor);
        else StopSpawnTimer();
        GrayBg.Active = isDc || isOut || mBackAt > 0;
        if (Game.IsLive) txtOtherNumberOfLives.Text = $"{actor.GetNumberOfLives()}";
    }

    public void UpdateScore(Actor player)
    {
        if (playerScore is not null) playerScore.Text = $"{player.GetScore()}";
    }

    protected override void OnFrame()
    {
        if (mBackAt <= 0) return;
        int left = (int)MathF.Ceiling(mBackAt - Clock.Now);
        if (left <= 0) StopSpawnTimer();
        else if (left != mShown) cooldownTimer.Text = $"{mShown = left}";
    }

    void StartSpawnTimer(Actor actor)
    {
        if (mBackAt > 0) return;
        mBackAt = Clock.Now + (actor.GetRespawnTimer()?.TimeLeft ?? 3000) / 1000f;
        cooldownTimer.Node.Active = true;
    }

    void StopSpawnTimer()
    {
        mBackAt = 0;
        cooldownTimer.Node.Active = false;
        GrayBg.Active = mOffline.Active;
    }
}
