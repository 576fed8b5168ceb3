using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The class photo: those who are in stand on the steps, I in front; in marbles my opponent beside me.</summary>
public sealed class SquidRevealScreen : Component
{
    const float kPop = 0.05f, kUp = 0.25f, kFade = 0.1f, kMeAfter = 0.35f, kWaits = 1, kOnSteps = 0.707f;

    static readonly Vector2 sFromSteps = new(430, 70);

    /// <summary>The three steps, from the top, the middle of each first.</summary>
    static readonly Vector2[] sSteps =
    [
        new(-106, 251), new(106, 251), new(-318, 251), new(318, 251),
        new(-217, 149), new(217, 149), new(-434, 149), new(434, 149),
        new(-329, 47), new(329, 47), new(-541, 47), new(541, 47), new(0, 149), new(-530, 251), new(530, 251),
    ];

    [Field] Image mBackdrop = null!;
    [Field] Node mCrew = null!, mDoll = null!, mMyPlace = null!;
    [Field] QZ_ImposterReveal mMe = null!, mOther = null!;
    [Field] Template mPumble = null!;
    [Field] Image mFlash = null!;

    /// <summary>My opponent at marbles.</summary>
    Player? mMyTeamMatePlayer;
    List<Player> mCrewPlayers = [];
    List<QZ_ImposterReveal> mCrewCharacters = [];

    static GameData Data => GameManager.GetInstance().GameData;

    public void ShowSquidRoyaleDefaultRoleRevealScreen()
    {
        if (Data.Game is not { } room || Data.GetMyPlayer() is not { } me) return;
        SetBgEnvironment(room);
        ShowSRPlayersInUI(room, me);
    }

    public void ShowMarbleRoleRevealScreen()
    {
        if (Data.Game is not { } room || Data.GetMyPlayer() is not { } me) return;
        mMyTeamMatePlayer = room.FindPlayer(room.Teams?.Find(team => team.Id == me.Team)?.PlayersInTeam.Find(id => id != me.Id));
        SetBgEnvironment(room);
        ShowSRPlayersInUI(room, me);
    }

    void SetBgEnvironment(Game room)
    {
        if (SquidQuestions.KindOf(room.CurrentSquidGame) is { } round) mBackdrop.Sprite = Content.Get<Sprite>(round.Backdrop);
        mDoll.Active = room.CurrentSquidGame == SquidGameType.RED_LIGHT_GREEN_LIGHT;
    }

    void ShowSRPlayersInUI(Game room, Player me)
    {
        mCrewPlayers = (room.PlayersInclGameEnd ?? [])
            .FindAll(player => player is { IsSpectator: false, IsAlive: true, IsMe: false } && player != mMyTeamMatePlayer);
        mOther.Node.Active = mMyPlace.Active = false;
        mMe.LooksRight = true;
        if (mMyTeamMatePlayer != null) mMyPlace.Position = mMyPlace.Position with { X = -mOther.Node.Position.X };
        InstantiateSRCrewMates();
        Run(PlaySRCrewmatesAnimation(me));
    }

    /// <summary>As many as find room on the steps.</summary>
    void InstantiateSRCrewMates() =>
        mCrewCharacters = [.. mCrewPlayers.Take(sSteps.Length).Select(_ => mPumble.Make(mCrew).Get<QZ_ImposterReveal>()!)];

    IEnumerator PlaySRCrewmatesAnimation(Player me)
    {
        yield return Wait.Seconds(kMeAfter);
        if (me.IsAlive)
        {
            mMyPlace.Active = true;
            Show(mMe, me, mMyTeamMatePlayer != null ? "marble_idle_blue" : "human_reveal");
        }
        if (mMyTeamMatePlayer != null) Run(PlayerMove(mMyTeamMatePlayer));
        foreach (var (place, figure) in mCrewCharacters.Index())
        {
            figure.Node.Rect!.Position = sSteps[place];
            figure.Node.Scale = new(kOnSteps);
            figure.LooksRight = sSteps[place].X <= 0;
            Show(figure, mCrewPlayers[place], "human_reveal");
            yield return Wait.Seconds(kPop);
        }
        yield return Wait.Seconds(1);
        QZ_SoundManager.Instance.PlayBeside("Camera_Click");
        mFlash.Alpha = 1;
        mFlash.FadeTo(0, 0.6f);
    }

    /// <summary>He climbs down from the steps.</summary>
    IEnumerator PlayerMove(Player opponent)
    {
        mOther.Node.Position += sFromSteps;
        Show(mOther, opponent, "human_reveal");
        yield return Wait.Seconds(kWaits);
        if (mMe.GetmHumanFacePos() is [var face, var name]) mOther.PlayWalkAnimation(face, name);
    }

    /// <summary>Only I have my name below me.</summary>
    static void Show(QZ_ImposterReveal figure, Player player, string clip)
    {
        figure.ShowHumanFace(player, clip, false, null, kFade, player.IsMe);
        var size = figure.Node.Scale;
        figure.Node.Scale = size with { Y = size.Y / 5 };
        figure.Node.ScaleTo(size.X, size.Y, kUp).With(Ease.OutBack);
    }
}
