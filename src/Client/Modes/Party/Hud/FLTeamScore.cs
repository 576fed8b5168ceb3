using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>The points of one squad on its pennant; mine hangs lower.</summary>
public sealed class FLTeamScore : Component
{
    static readonly Color sMine = Color.Parse("#8BE04E")!.Value, sMyPoints = Color.Parse("#FFF0B0")!.Value, sRim = Color.Parse("#FFF7E8")!.Value;
    const float kLower = 22;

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

    public void UpdateScore() => texScore.Text = PartyRoom.ScoreOf(TeamSquadId).ToString(CultureInfo.InvariantCulture);

    public Vector2 ScorePlace => texScore.Rect.Box is var box ? new(box.X + box.Width / 2, box.Y + box.Height / 2) : default;
}
