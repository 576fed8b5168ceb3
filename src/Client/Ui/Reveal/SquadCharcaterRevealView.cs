/*
 * Fills one place of a squad reveal: ResetUI empties and hides it, then ShowCharSpawnAnim starts
 * loading the figure and fades the group in without waiting for the load to end.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A player in the reveal of a squad: figure, name and coloured ring.</summary>
public sealed class SquadCharcaterRevealView : Component
{
    const int kMaxNameLength = 11;

    [Field] Skeleton m_characterSpine = null!;
    [Field] FadeGroup m_characterCG = null!;
    [Field] Label m_playerName = null!;
    [Field] Image m_playerRingBase = null!;

    public void ResetUI()
    {
        m_characterCG.Alpha = 0;
        m_playerName.Text = "";
        Node.Active = true;
    }

    public void ShowCharSpawnAnim(Actor playerInfo, Color baseColor, string animKey, float humanFaceFadeInTime)
    {
        ResetUI();
        m_playerRingBase.Color = baseColor;
        AvatarManager.Instance.ShowHero(playerInfo.GetHeroData()?.GetPlayerHero(), m_characterSpine, animKey, loop: true).Forget();
        // A missing avatar or name gives an empty label. Shortening comes before escaping, so the
        // cut can't split an escape sequence.
        m_playerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(playerInfo.Avatar()?.DisplayName ?? "", kMaxNameLength));
        m_characterCG.FadeTo(1, humanFaceFadeInTime);
    }
}
