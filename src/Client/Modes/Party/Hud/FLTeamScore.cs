using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>A pennant with the score of one squad. The pennant of the local player's squad hangs down lower.</summary>
public sealed class FLTeamScore : Component
{
    static readonly Color sMyOutlineColor = Color.Parse("#8BE04E")!.Value, sMyScoreColor = Color.Parse("#FFF0B0")!.Value;
    static readonly Color sOutlineColor = Color.Parse("#FFF7E8")!.Value, sLossColor = Color.Parse("#FF5A6E")!.Value;
    const float kMyExtraLength = 22, kFlyTime = 1.6f;

    [Field] Image mPennant = null!, mIcon = null!;
    [Field] Graphic mIconOuterLine = null!;
    [Field] Label texScore = null!;

    float? mInitialLength;

    public string TeamSquadId { get; private set; } = "";

    public void Init(string squadId)
    {
        TeamSquadId = squadId;
        if (DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId) is not { } look) return;
        bool isMine = squadId == PartyRoom.MySquadId;
        mPennant.Color = look.TeamColor;
        mIcon.Sprite = look.TeamBadgeIcon;
        mIconOuterLine.Color = isMine ? sMyOutlineColor : sOutlineColor;
        texScore.Color = isMine ? sMyScoreColor : Color.White;
        var flag = mPennant.Rect;
        mInitialLength ??= flag.Size.Y;
        flag.Size = flag.Size with { Y = mInitialLength.Value + (isMine ? kMyExtraLength : 0) };
        UpdateScore();
    }

    public void UpdateScore()
    {
        int scoreInRoom = PartyRoom.ScoreOf(TeamSquadId);
        int notYetInRoom = PartyStage.Current?.EarnedBy(TeamSquadId) ?? 0;
        texScore.Text = (scoreInRoom + notYetInRoom).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Lets a number of points fly to the squad's pennant. The number stops below the score, so that the score stays readable.</summary>
    /// <param name="moveObject">Label that is copied for the flying number.</param>
    /// <param name="score">Points won, or lost if below 0.</param>
    public void ShowScoreFlyAnimation(Label moveObject, Vector2 from, int score, Action onComplete)
    {
        var flying = moveObject.Node.Copy();
        flying.Active = true;
        var number = flying.Get<Label>()!;
        number.Text = score.ToString("+0;-0", CultureInfo.InvariantCulture);
        if (score < 0) number.Color = sLossColor;
        flying.WorldPosition = from;
        var box = texScore.Rect.Box;
        flying.FlyTo(box.X + box.Width / 2, box.Y - number.Rect.Box.Height / 2, kFlyTime).With(Ease.InOutSine).OnEnd(() =>
        {
            flying.Destroy();
            onComplete();
        });
    }
}
