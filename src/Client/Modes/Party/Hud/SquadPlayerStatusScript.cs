using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>A member of my squad during a game.</summary>
public sealed class SquadPlayerStatusScript : Component
{
    const float kRise = 0.5f, kDrop = 75, kPale = 0.4f;

    static readonly Color sMine = Color.Parse("#8BE04E")!.Value, sIn = Color.Parse("#A9D5FF")!.Value, WidgetElimnatedColor = Color.Parse("#6A6390")!.Value;

    [Field] Skeleton mPlayerAvatar = null!;
    [Field] Node mOffline = null!, mMeOutLine = null!, mOut = null!, m_scoreHolder = null!;
    [Field] Panel mWidget = null!;
    [Field] Label mPlayerNameTxt = null!, mPlayerRoundScoreTxt = null!, m_scoreToAdd = null!;

    string sActorId = "";

    Actor? Player => PartyRoom.Find(sActorId);

    public void SetSquadPlayer(Actor player)
    {
        sActorId = player.Id;
        QZ_UtilityClass.ShowName(mPlayerNameTxt, player.Avatar()?.DisplayName ?? "");
        mMeOutLine.Active = player.IsMe();
        if (player.IsMe()) mPlayerNameTxt.Color = sMine;
        m_scoreHolder.Active = m_scoreToAdd.Node.Active = false;
        AvatarManager.Instance.InitializeSpineACSCharacter(player, mPlayerAvatar, true);
        ReSetSquadAvatar();
    }

    public void ReSetSquadAvatar()
    {
        mOut.Active = false;
        mWidget.Color = sIn;
        mPlayerAvatar.Alpha = 1;
        SetSquadElimnatedStatus();
        UpadetSquadStatus();
    }

    /// <summary>Who is out turns grey with a cross.</summary>
    public void SetSquadElimnatedStatus()
    {
        if (!Player.IsEleminated()) return;
        mOut.Active = true;
        mWidget.Color = WidgetElimnatedColor;
        mPlayerAvatar.Alpha = kPale;
    }

    public void UpadetSquadStatus() => mOffline.Active = Player.IsLeftPlayer();

    /// <summary>What he won rises into what he has.</summary>
    public void ShowAndUpdateRoundScore(int roundScore, int totalScore)
    {
        m_scoreHolder.Active = true;
        m_scoreToAdd.Node.Active = roundScore > 0;
        m_scoreToAdd.Text = string.Create(CultureInfo.InvariantCulture, $"+{roundScore}");
        m_scoreToAdd.Alpha = 1;
        float stands = m_scoreToAdd.Rect.Position.Y;
        m_scoreToAdd.Rect.SlideTo(null, stands + kDrop, kRise).OnEnd(() => m_scoreToAdd.FadeTo(0, kRise).OnEnd(() =>
        {
            m_scoreToAdd.Rect.Position = m_scoreToAdd.Rect.Position with { Y = stands };
            mPlayerRoundScoreTxt.Text = totalScore.ToString(CultureInfo.InvariantCulture);
        }));
    }

    public void DisableScoreTxt() => m_scoreHolder.Active = false;
}
