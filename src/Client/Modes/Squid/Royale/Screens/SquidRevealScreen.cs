using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The class photo: those who are in stand on the steps, I in front; in marbles my opponent beside me.</summary>
public sealed class SquidRevealScreen : Component
{
    const float kPop = 0.05f, kUp = 0.25f, kMeAfter = 0.35f, kWaits = 1, kWalk = 1;
    const int kNameLength = 12;

    static readonly Vector2 sFromSteps = new(430, 70);

    /// <summary>The three steps, from the top, the middle of each first.</summary>
    static readonly Vector2[] sSteps =
    [
        new(-106, 312), new(106, 312), new(-318, 312), new(318, 312),
        new(-217, 210), new(217, 210), new(-434, 210), new(434, 210),
        new(-329, 108), new(329, 108), new(-541, 108), new(541, 108), new(0, 210), new(-530, 312), new(530, 312),
    ];

    [Field] Image mBackdrop = null!;
    [Field] List<Sprite> mBackdrops = [];
    [Field] Node mCrew = null!, mDoll = null!, mOpponent = null!, mMyPlace = null!;
    [Field] Skeleton mMe = null!, mOther = null!;
    [Field] Label mMyName = null!, mOtherName = null!;
    [Field] Template mPumble = null!;
    [Field] Image mFlash = null!;

    /// <summary>My opponent at marbles.</summary>
    Player? mMyTeamMatePlayer;
    List<Player> mCrewPlayers = [];
    List<Skeleton> mCrewCharacters = [];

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
        mBackdrop.Sprite = mBackdrops[room.CurrentSquidGame switch
        {
            SquidGameType.HONEYCOMB => 1,
            SquidGameType.MARBLES => 2,
            SquidGameType.GLASS_BRIDGE => 3,
            _ => 0,
        }];
        mDoll.Active = room.CurrentSquidGame == SquidGameType.RED_LIGHT_GREEN_LIGHT;
    }

    void ShowSRPlayersInUI(Game room, Player me)
    {
        mCrewPlayers = (room.PlayersInclGameEnd ?? [])
            .FindAll(player => player is { IsSpectator: false, IsAlive: true, IsMe: false } && player != mMyTeamMatePlayer);
        mOpponent.Active = mMyPlace.Active = false;
        InstantiateSRCrewMates();
        Run(PlaySRCrewmatesAnimation(me));
    }

    /// <summary>As many as find room on the steps.</summary>
    void InstantiateSRCrewMates() =>
        mCrewCharacters = [.. mCrewPlayers.Take(sSteps.Length).Select(_ => mPumble.Make(mCrew).Get<Skeleton>()!)];

    IEnumerator PlaySRCrewmatesAnimation(Player me)
    {
        yield return Wait.Seconds(kMeAfter);
        if (me.IsAlive)
        {
            mMyPlace.Active = true;
            if (mMyTeamMatePlayer != null) mMyPlace.Position = mMyPlace.Position with { X = -mOpponent.Position.X };
            Show(mMyPlace, mMe, mMyName, me, mMyTeamMatePlayer != null ? "marble_idle_blue" : "human_reveal");
        }
        if (mMyTeamMatePlayer != null) Run(PlayerMove(mMyTeamMatePlayer));
        foreach (var (place, figure) in mCrewCharacters.Index())
        {
            figure.Node.Active = true;
            figure.Node.Rect!.Position = sSteps[place];
            figure.ScaleX = sSteps[place].X > 0 ? 1 : -1;
            figure.ShowPlain(mCrewPlayers[place], "human_reveal");
            Rise(figure.Node);
            yield return Wait.Seconds(kPop);
        }
        yield return Wait.Seconds(1);
        QZ_SoundManager.Instance.PlayAudioClip("Camera_Click");
        mFlash.Alpha = 1;
        mFlash.FadeTo(0, 0.6f);
    }

    /// <summary>He climbs down from the steps and stands before me; then one reads who he is.</summary>
    IEnumerator PlayerMove(Player opponent)
    {
        var place = mOpponent.Position;
        mOpponent.Position = place + sFromSteps;
        mOpponent.Active = true;
        Show(mOpponent, mOther, mOtherName, opponent, "human_reveal");
        mOtherName.Text = "";
        yield return Wait.Seconds(kWaits);
        mOther.Play(0, "squid_walk1", true);
        yield return mOpponent.MoveTo(place.X, place.Y, kWalk).With(Ease.Linear);
        mOther.Play(0, "marble_idle_red", true);
        mOtherName.Text = ClassicLooks.NameOf(opponent, kNameLength);
    }

    static void Show(Node place, Skeleton figure, Label name, Player player, string clip)
    {
        figure.ShowPlain(player, clip);
        name.Text = ClassicLooks.NameOf(player, kNameLength);
        Rise(place);
    }

    static void Rise(Node who)
    {
        who.Scale = new(1, 0.2f);
        who.ScaleTo(1, 1, kUp).With(Ease.OutBack);
    }
}
