/*
 * Plays animations on a map's card: InitializeCard looks up the state names for the map and starts
 * one, and later toggles reuse them.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The card of a map in a lobby. The images of some maps are animated.</summary>
public sealed class QZLobbyMapSelectorCard : CardWithIQLockingView
{
    [Field] Animator m_mapSpineIcon = null!;
    [Field] Sound m_buttonClickClip = null!;

    AnimStateDetail animStateDetail;

    public override void InitializeCard(CardViewArgs card)
    {
        base.InitializeCard(card);
        SetGameModeIcon(card.icon);
        // Enum.Parse accepts a number as text, which is what LobbySelectOptions puts in the id:
        // "2" gives (GameMap)2.
        animStateDetail = AnimStateDetail.For(Enum.Parse<GameMap>(card.id));
        string animation = card.isSelected ? animStateDetail.SelectedState : animStateDetail.DeselectedState;
        SetMapIconState(animation);
    }

    protected override void OnToggleValueChanged(bool isOn)
    {
        if (isOn) QZ_SoundManager.Instance.PlayAudioClip(m_buttonClickClip);
        string animation = isOn ? animStateDetail.ClickedState : animStateDetail.DeselectedState;
        SetMapIconState(animation);
        base.OnToggleValueChanged(isOn);
    }

    void SetMapIconState(string animName)
    {
        // An empty name means no animation for this state, so the animator is left alone.
        if (animName.Length > 0) m_mapSpineIcon.Play(animName);
    }
}
