using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The reveal before the tug of war: both teams on their towers, which then move apart.</summary>
public sealed class SquidTowersScreen : Component
{
    const float kSpacing = 178, kTowerWidth = 700, kNextPlayerDelay = 0.06f, kMoveTime = 0.6f, kStartShift = 180;

    [Field] Node mLeftTower = null!, mRightTower = null!, leftHLayout = null!, rightHLayout = null!, mVsRope = null!, mYouInTeam = null!;
    [Field] Label textYouInTeam = null!;
    [Field] List<Image> mLeftBlocks = [], mRightBlocks = [];
    [Field] Sprite sprYellow = null!, sprRed = null!, sprGreen = null!;
    [Field] Template mTWTeamReveal = null!;

    /// <summary>The players of each team, with the local player first.</summary>
    List<Player> mLeftTeamPlayers = [], mRightTeamPlayers = [];

    static GameData Data => GameManager.GetInstance().GameData;

    public void ShowTugOfWarRoleRevealScreen()
    {
        if (Data.Game is not { } room) return;
        foreach (var block in mLeftBlocks.Concat(mRightBlocks)) block.Sprite = sprYellow;
        mYouInTeam.Active = mVsRope.Active = false;
        var players = (room.PlayersInclGameEnd ?? []).Where(player => player is { IsSpectator: false, IsAlive: true }).OrderByDescending(player => player.IsMe);
        mLeftTeamPlayers = [.. players.Where(player => player.Team == Player.RED_TEAM)];
        mRightTeamPlayers = [.. players.Where(player => player.Team != Player.RED_TEAM)];
        Run(InstantiateTeamMates());
    }

    IEnumerator InstantiateTeamMates()
    {
        var left = mLeftTower.Position;
        var right = mRightTower.Position;
        mLeftTower.Position = left with { X = left.X + kStartShift };
        mRightTower.Position = right with { X = right.X - kStartShift };
        yield return PlayTeamMatesAnimation(mLeftTeamPlayers, leftHLayout, side: -1);
        yield return PlayTeamMatesAnimation(mRightTeamPlayers, rightHLayout, side: 1);
        yield return MovePlateForm(left.X, right.X);
    }

    /// <summary>Moves the towers apart, gives them the colours of the teams, and tells the local player which one is theirs.</summary>
    IEnumerator MovePlateForm(float left, float right)
    {
        mLeftTower.MoveTo(left, y: null, kMoveTime).With(Ease.InOutBack);
        yield return mRightTower.MoveTo(right, y: null, kMoveTime).With(Ease.InOutBack);
        foreach (var block in mLeftBlocks) block.Sprite = sprRed;
        foreach (var block in mRightBlocks) block.Sprite = sprGreen;
        mVsRope.Active = true;
        if (Data.GetMyPlayer() is not { IsAlive: true, IsSpectator: false } me) yield break;
        textYouInTeam.Text = ScriptLocalization.Get(me.Team == Player.RED_TEAM ? "YOU ARE IN TEAM RED" : "YOU ARE IN TEAM GREEN");
        mYouInTeam.Active = true;
        mYouInTeam.Scale = Vector2.Zero;
        mYouInTeam.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
    }

    /// <summary>Shows the players of a team one after the other. The local player stands at the edge with the rope.</summary>
    IEnumerator PlayTeamMatesAnimation(List<Player> team, Node tower, int side)
    {
        float pitch = MathF.Min(kSpacing, kTowerWidth / Math.Max(1, team.Count));
        foreach (var (place, player) in team.Index())
        {
            var figure = mTWTeamReveal.Make(tower).Get<TW_TeamReveal>()!;
            // Negative on the half of the tower that is nearer to the rope.
            float distanceFromMiddle = place * pitch - kTowerWidth / 2 + pitch / 2;
            figure.Rect.Position = new(side * distanceFromMiddle, 0);
            figure.ShowHumanFace(player, animKey: "human_reveal", side, room: pitch);
            QZ_SoundManager.Instance.PlayBeside("Player_Joined");
            yield return Wait.Seconds(kNextPlayerDelay);
        }
    }
}
