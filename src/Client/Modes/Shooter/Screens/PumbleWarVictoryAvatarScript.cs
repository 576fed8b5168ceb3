using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>One player on the stage after the match, on a drum with his score.</summary>
public sealed class PumbleWarVictoryAvatarScript : Component
{
    const float kCountsUp = 1.2f;

    [Field] Skeleton mFigure = null!;
    [Field] Label txtScore = null!;
    [Field] Label txtKills = null!;
    [Field] Label txtName = null!;
    [Field] Label txtAssists = null!;
    [Field] Node MeArrow = null!;
    [Field] Node mMvp = null!;
    [Field] Image mDrum = null!;

    Actor mPlayer = null!;

    public void SetAvatar(Actor player, bool isWinner, bool looksRight, bool isBlue)
    {
        mPlayer = player;
        var stats = player.GetPlayerStats();
        HeroCast.Dress(mFigure, player, isWinner ? "victory" : "lose", false);
        mFigure.Queue(0, isWinner ? "idle_victory" : "idle", true);
        mFigure.ScaleX = looksRight ? -1 : 1;
        mDrum.Sprite = Content.Get<Sprite>(isBlue ? "podium_rare" : "podium_iconic");
        txtName.Text = HeroCast.NameOf(player);
        if (player.IsMe()) txtName.Color = Color.Parse("#8BE04E")!.Value;
        MeArrow.Active = player.IsMe();
        mMvp.Active = false;
        txtKills.Text = $"{stats?.totalKill ?? 0}";
        int assists = stats?.totalAssist ?? 0;
        txtAssists.Text = assists > 0 ? $"{assists} {(assists == 1 ? QZ_UI_Screen_Strings.ASSIST : QZ_UI_Screen_Strings.ASSISTS)}" : "";
        int score = player.GetScore();
        Tween.Value(this, 0, score, kCountsUp, value => txtScore.Text = $"{(int)value}").After(0.4f).OnEnd(() => txtScore.Text = $"{score}");
        txtScore.Text = "0";
    }

    public void ShowMvp()
    {
        if (GameManager.GetInstance().GameData.State.FindOne(Types.PLAYER, mPlayer.Id).GetPlayerMVP() is not { isMVP: true }) return;
        mDrum.Sprite = Content.Get<Sprite>("podium_legendary");
        mMvp.Active = true;
        mMvp.Scale = new(2, 2);
        mMvp.ScaleTo(1, 1, 0.35f).With(Ease.OutBounce);
        QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
    }
}
