using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Before the tug of war: both teams on their towers, which part under them.</summary>
public sealed class SquidTowersScreen : Component
{
    const float kPitch = 178, kRoom = 700, kPop = 0.06f, kParts = 0.6f, kTogether = 180;

    [Field] Node mLeftTower = null!, mRightTower = null!, leftHLayout = null!, rightHLayout = null!, mVsRope = null!, mYouInTeam = null!;
    [Field] Label textYouInTeam = null!;
    [Field] List<Image> mLeftBlocks = [], mRightBlocks = [];
    [Field] Sprite sprYellow = null!, sprRed = null!, sprGreen = null!;
    [Field] Template mTWTeamReveal = null!;

    /// <summary>I come first on my side.</summary>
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
        Vector2 left = mLeftTower.Position, right = mRightTower.Position;
        (mLeftTower.Position, mRightTower.Position) = (left with { X = left.X + kTogether }, right with { X = right.X - kTogether });
        yield return PlayTeamMatesAnimation(mLeftTeamPlayers, leftHLayout, -1);
        yield return PlayTeamMatesAnimation(mRightTeamPlayers, rightHLayout, 1);
        yield return MovePlateForm(left.X, right.X);
    }

    /// <summary>The towers part, take the colours of their teams, and I am told which is mine.</summary>
    IEnumerator MovePlateForm(float left, float right)
    {
        mLeftTower.MoveTo(left, null, kParts).With(Ease.InOutBack);
        yield return mRightTower.MoveTo(right, null, kParts).With(Ease.InOutBack);
        foreach (var block in mLeftBlocks) block.Sprite = sprRed;
        foreach (var block in mRightBlocks) block.Sprite = sprGreen;
        mVsRope.Active = true;
        if (Data.GetMyPlayer() is not { IsAlive: true, IsSpectator: false } me) yield break;
        textYouInTeam.Text = ScriptLocalization.Get(me.Team == Player.RED_TEAM ? "YOU ARE IN TEAM RED" : "YOU ARE IN TEAM GREEN");
        mYouInTeam.Active = true;
        mYouInTeam.Scale = Vector2.Zero;
        mYouInTeam.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
    }

    /// <summary>I stand at the edge, where the rope is.</summary>
    IEnumerator PlayTeamMatesAnimation(List<Player> team, Node tower, int side)
    {
        float pitch = MathF.Min(kPitch, kRoom / Math.Max(1, team.Count));
        foreach (var (place, player) in team.Index())
        {
            var figure = mTWTeamReveal.Make(tower).Get<TW_TeamReveal>()!;
            figure.Rect.Position = new(side * (place * pitch - kRoom / 2 + pitch / 2), 0);
            figure.ShowHumanFace(player, "human_reveal", side, pitch);
            QZ_SoundManager.Instance.PlayBeside("Player_Joined");
            yield return Wait.Seconds(kPop);
        }
    }
}
