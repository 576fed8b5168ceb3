/*
 * SetSquadPlayer ties the widget to one player and has to come first, because the later status
 * checks look that player up by the stored id. ReSetSquadAvatar restores the normal look and then
 * applies elimination and absence again. The points run separately, as a chain of tweens that ends
 * by writing the total.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Shows a member of the player's squad during a game: figure, points, and whether they are eliminated or have left.</summary>
public sealed class SquadPlayerStatusScript : Component
{
    const float kRiseTime = 0.5f, kRiseDistance = 75, kEliminatedAlpha = 0.4f;

    static readonly Color sMyNameColor = Color.Parse("#8BE04E")!.Value, sActiveColor = Color.Parse("#A9D5FF")!.Value;
    static readonly Color WidgetElimnatedColor = Color.Parse("#6A6390")!.Value;

    [Field] Skeleton mPlayerAvatar = null!;
    [Field] Node mOffline = null!, mMeOutLine = null!, mOut = null!, m_scoreHolder = null!;
    [Field] Panel mWidget = null!;
    [Field] Label mPlayerNameTxt = null!, mPlayerRoundScoreTxt = null!, m_scoreToAdd = null!;

    string sActorId = "";

    /// <summary>
    /// Looked up again on each access, so the checks follow the room and not the object once passed
    /// to SetSquadPlayer.
    /// </summary>
    Actor? Player => PartyRoom.Find(sActorId);

    public void SetSquadPlayer(Actor player)
    {
        sActorId = player.Id;
        QZ_UtilityClass.ShowName(mPlayerNameTxt, player.Avatar()?.DisplayName ?? "");
        mMeOutLine.Active = player.IsMe();
        if (player.IsMe()) mPlayerNameTxt.Color = sMyNameColor;
        m_scoreHolder.Active = m_scoreToAdd.Node.Active = false;
        AvatarManager.Instance.InitializeSpineACSCharacter(player, mPlayerAvatar, applySkin: true);
        ReSetSquadAvatar();
    }

    /// <summary>
    /// The order matters: SetSquadElimnatedStatus only adds the eliminated look and never removes
    /// it, so the normal look must be restored before it runs.
    /// </summary>
    public void ReSetSquadAvatar()
    {
        mOut.Active = false;
        mWidget.Color = sActiveColor;
        mPlayerAvatar.Alpha = 1;
        SetSquadElimnatedStatus();
        UpadetSquadStatus();
    }

    /// <summary>Greys out the player and adds a cross if they are eliminated.</summary>
    public void SetSquadElimnatedStatus()
    {
        if (!Player.IsEleminated()) return;
        mOut.Active = true;
        mWidget.Color = WidgetElimnatedColor;
        mPlayerAvatar.Alpha = kEliminatedAlpha;
    }

    public void UpadetSquadStatus() => mOffline.Active = Player.IsLeftPlayer();

    /// <summary>Shows the points of the round, lets them rise, and then updates the total.</summary>
    public void ShowAndUpdateRoundScore(int roundScore, int totalScore)
    {
        m_scoreHolder.Active = true;
        // With 0 points the label stays hidden, but the chain below is still started, since its
        // last step writes the total.
        m_scoreToAdd.Node.Active = roundScore > 0;
        m_scoreToAdd.Text = string.Create(CultureInfo.InvariantCulture, $"+{roundScore}");
        // The previous round faded the label to 0, so without this it would stay invisible.
        m_scoreToAdd.Alpha = 1;
        // Remembered so that ShowTotal can undo the rise of 75; otherwise each round would start
        // higher than the last.
        float startY = m_scoreToAdd.Rect.Position.Y;
        m_scoreToAdd.Rect.SlideTo(x: null, startY + kRiseDistance, kRiseTime).OnEnd(FadeOut);

        // Rise and fade take 0.5 seconds each, so the total changes about a second after the call.
        void FadeOut() => m_scoreToAdd.FadeTo(0, kRiseTime).OnEnd(ShowTotal);

        void ShowTotal()
        {
            m_scoreToAdd.Rect.Position = m_scoreToAdd.Rect.Position with { Y = startY };
            mPlayerRoundScoreTxt.Text = totalScore.ToString(CultureInfo.InvariantCulture);
        }
    }

    public void DisableScoreTxt() => m_scoreHolder.Active = false;
}
