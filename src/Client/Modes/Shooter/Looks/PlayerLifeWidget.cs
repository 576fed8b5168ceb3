using Protocol.Rooms;

namespace Client;

/// <summary>A heart with the number of lives that a player has left.</summary>
public sealed class PlayerLifeWidget : Component
{
    [Field] Node mOtherLives = null!;
    [Field] Image imgOtherLivesBgInner = null!;
    [Field] Image imgOtherLivesBgOutter = null!;
    [Field] Label txtOtherNumberOfLives = null!;
    [Field] HeartSkin heartSkin = null!;

    Actor? actor;

    /// <summary>Number on the heart; -1 until there is one.</summary>
    int mShown = -1;

    static GameManager Game => GameManager.GetInstance();

    public void SetLife(Actor player)
    {
        mOtherLives.Active = Game.IsLive && !player.IsSpectator();
        actor = mOtherLives.Active ? player : null;
        if (actor is null) return;
        heartSkin.Paint(imgOtherLivesBgInner, imgOtherLivesBgOutter, player);
        ShowLives();
    }

    protected override void OnLateFrame()
    {
        if (actor is null) return;
        actor = Game.GameData.State.GetActorPlayer(actor.Id);
        // For a player who has left, the last number of lives stays.
        if (actor is not null) ShowLives();
    }

    void ShowLives()
    {
        int lives = actor.GetNumberOfLives();
        if (lives == mShown) return;
        if (mShown >= 0) mOtherLives.Punch(new(0.4f, 0.4f), time: 0.4f);
        txtOtherNumberOfLives.Text = $"{lives}";
        mShown = lives;
    }
}
