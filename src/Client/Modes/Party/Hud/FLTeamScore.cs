using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>The points of one squad on its pennant; mine hangs lower.</summary>
public sealed class FLTeamScore : Component
{
    static readonly Color sMine = Color.Parse("#8BE04E")!.Value, sMyPoints = Color.Parse("#FFF0B0")!.Value, sRim = Color.Parse("#FFF7E8")!.Value;
    static readonly Color sLost = Color.Parse("#FF5A6E")!.Value;
    const float kLower = 22, kFlies = 1.6f;

    [Field] Image mPennant = null!, mIcon = null!;
    [Field] Graphic mIconOuterLine = null!;
    [Field] Label texScore = null!;

    float? mStands;

    public string TeamSquadId { get; private set; } = "";

    public void Init(string squadId)
    {
        TeamSquadId = squadId;
        if (DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId) is not { } look) return;
        bool isMine = squadId == PartyRoom.MySquadId;
        (mPennant.Color, mIcon.Sprite) = (look.TeamColor, look.TeamBadgeIcon);
        (mIconOuterLine.Color, texScore.Color) = (isMine ? sMine : sRim, isMine ? sMyPoints : Color.White);
        var flag = mPennant.Rect;
        mStands ??= flag.Size.Y;
        flag.SizeDelta = flag.SizeDelta with { Y = mStands.Value + (isMine ? kLower : 0) };
        UpdateScore();
    }

    public void UpdateScore()
    {
        int score = PartyRoom.ScoreOf(TeamSquadId) + (PartyStage.Current?.EarnedBy(TeamSquadId) ?? 0);
        texScore.Text = score.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>A copy of the number flies into the pennant, right below the points: they can be read all the time.</summary>
    /// <param name="score">Below 0 it is lost.</param>
    public void ShowScoreFlyAnimation(Label moveObject, Vector2 from, int score, Action onComplete)
    {
        var flying = moveObject.Node.Copy();
        flying.Active = true;
        var number = flying.Get<Label>()!;
        number.Text = score.ToString("+0;-0", CultureInfo.InvariantCulture);
        if (score < 0) number.Color = sLost;
        flying.WorldPosition = from;
        var box = texScore.Rect.Box;
        flying.FlyTo(box.X + box.Width / 2, box.Y - number.Rect.Box.Height / 2, kFlies).With(Ease.InOutSine).OnEnd(() =>
        {
            flying.Destroy();
            onComplete();
        });
    }
}
