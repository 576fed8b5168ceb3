using System.Collections;

namespace Client;

/// <summary>
/// Introduces the local player's squad in an actor-component room, the local player first. No mode uses this panel; it is only shown in the gallery.
/// </summary>
public sealed class SquadRoleRevealScreen : Component
{
    const float idealTimeRequired = 10, timeRemainingToShowRoleReveal = 1, kStartDelay = 0.05f;

    [Field] Image m_gradientBg = null!;
    [Field] Color m_pumbleGradientBgClr, m_guardBaseColor;
    [Field] FadeGroup CrewmatesPanel = null!;
    [Field] SquadRevealCharacter m4PlayersHolder = null!;

    public void ShowSquadRoleRevealScreen(Action<bool>? onShowHeaderDetail)
    {
        m_gradientBg.Color = m_pumbleGradientBgClr;
        if (GameManager.GetInstance().GameData.State.MyPlayer() is not { } me) return;
        CrewmatesPanel.Alpha = 0;
        CrewmatesPanel.FadeTo(1, GetTimeFor(0.05f));
        Run(PlaySquadCrewmatesAnimation(me, onShowHeaderDetail));
    }

    public void FadeOutPanel(float fDelay) => CrewmatesPanel.FadeTo(0, GetTimeFor(1)).After(fDelay);

    /// <summary>Shows the figures one after the other. The local player's place stays empty if they have been eliminated.</summary>
    IEnumerator PlaySquadCrewmatesAnimation(Protocol.Rooms.Actor me, Action<bool>? onShowHeaderDetail)
    {
        yield return Wait.Seconds(kStartDelay);
        const bool isImposter = false;
        onShowHeaderDetail?.Invoke(isImposter);
        var squad = GameManager.GetInstance().GameData.State.GetMySquadPlayers() ?? [me];
        var meFirst = squad.OrderByDescending(player => player == me);
        foreach (var (place, player) in m4PlayersHolder.GetCharacters().Zip(meFirst))
        {
            if (player == me && me.IsEleminated()) continue;
            place.ShowCharSpawnAnim(player, m_guardBaseColor, "human_reveal", GetTimeFor(1));
            float pause = player == me ? 0.15f : 0.01f;
            yield return Wait.Seconds(GetTimeFor(pause));
        }
    }

    /// <summary>Shortens a duration of the animation, which was designed for a longer reveal.</summary>
    static float GetTimeFor(float idealTime) => timeRemainingToShowRoleReveal * idealTime / idealTimeRequired;
}
