using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The class photo before a round. The local player stands in front of the others, in the marbles round together with the opponent.</summary>
public sealed class SquidRevealScreen : Component
{
    const float kNextPlayerDelay = 0.05f, kRiseTime = 0.25f, kFadeTime = 0.1f, kStartDelay = 0.35f, kWalkDelay = 1, kStepScale = 0.707f;

    static readonly Vector2 sStepOffset = new(430, 70);

    /// <summary>Positions of the other players on the three steps, in the order in which the players appear.</summary>
    static readonly Vector2[] sStepPositions =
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

    /// <summary>The local player's opponent in the marbles round; else null.</summary>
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
        var pair = room.Teams?.Find(team => team.Id == me.Team);
        string? opponentId = pair?.PlayersInTeam.Find(id => id != me.Id);
        mMyTeamMatePlayer = room.FindPlayer(opponentId);
        SetBgEnvironment(room);
        ShowSRPlayersInUI(room, me);
    }

    void SetBgEnvironment(Game room)
    {
        if (SquidQueries.KindOf(room.CurrentSquidGame) is { } round) mBackdrop.Sprite = Content.Get<Sprite>(round.Backdrop);
        mDoll.Active = room.CurrentSquidGame == SquidGameType.RED_LIGHT_GREEN_LIGHT;
    }

    void ShowSRPlayersInUI(Game room, Player me)
    {
        mCrewPlayers = (room.PlayersInclGameEnd ?? [])
            .FindAll(player => player is { IsSpectator: false, IsAlive: true, IsMe: false } && player != mMyTeamMatePlayer);
        mOther.Node.Active = mMyPlace.Active = false;
        mMe.LooksRight = true;
        // In the marbles round, the local player makes room for the opponent and stands on the other side of the centre.
        if (mMyTeamMatePlayer != null) mMyPlace.Position = mMyPlace.Position with { X = -mOther.Node.Position.X };
        InstantiateSRCrewMates();
        Run(PlaySRCrewmatesAnimation(me));
    }

    /// <summary>Creates the figures of the other players, but no more than there are positions on the steps.</summary>
    void InstantiateSRCrewMates() =>
        mCrewCharacters = [.. mCrewPlayers.Take(sStepPositions.Length).Select(_ => mPumble.Make(mCrew).Get<QZ_ImposterReveal>()!)];

    IEnumerator PlaySRCrewmatesAnimation(Player me)
    {
        yield return Wait.Seconds(kStartDelay);
        if (me.IsAlive)
        {
            string clip = mMyTeamMatePlayer != null ? "marble_idle_blue" : "human_reveal";
            mMyPlace.Active = true;
            Show(mMe, me, clip);
        }
        if (mMyTeamMatePlayer != null) Run(PlayerMove(mMyTeamMatePlayer));
        foreach (var (place, figure) in mCrewCharacters.Index())
        {
            figure.Node.Rect!.Position = sStepPositions[place];
            figure.Node.Scale = new(kStepScale);
            figure.LooksRight = sStepPositions[place].X <= 0;
            Show(figure, mCrewPlayers[place], "human_reveal");
            yield return Wait.Seconds(kNextPlayerDelay);
        }
        yield return Wait.Seconds(1);
        QZ_SoundManager.Instance.PlayBeside("Camera_Click");
        mFlash.Alpha = 1;
        mFlash.FadeTo(0, 0.6f);
    }

    /// <summary>Lets the opponent come down from the steps and walk up to the local player.</summary>
    IEnumerator PlayerMove(Player opponent)
    {
        mOther.Node.Position += sStepOffset;
        Show(mOther, opponent, "human_reveal");
        yield return Wait.Seconds(kWalkDelay);
        // The positions of the local player's figure and of its name.
        var positions = mMe.GetmHumanFacePos();
        mOther.PlayWalkAnimation(pos: positions[0], posText: positions[1]);
    }

    /// <summary>Shows a player's figure, which rises from the ground. The local player's name appears with it.</summary>
    static void Show(QZ_ImposterReveal figure, Player player, string clip)
    {
        figure.ShowHumanFace(player, clip, shouldShowSpotLight: false, onAnimCompleted: null, kFadeTime, shouldShowName: player.IsMe);
        var size = figure.Node.Scale;
        figure.Node.Scale = size with { Y = size.Y / 5 };
        figure.Node.ScaleTo(size.X, size.Y, kRiseTime).With(Ease.OutBack);
    }
}
