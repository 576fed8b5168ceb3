/*
 * Looks up the player whose id Open passes along, and shows that player's squad, colour and figure
 * with a sound. SILManager opens it when the room reports a buzzer call, after closing the
 * island's panels. The popup holds the local player from OnPush until it is disabled.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Announces which player has pressed the buzzer, and for which squad.</summary>
public sealed class BuzzerPressedPopup : PopUp
{
    [Field] Sound mPressBuzzerClip = null!;
    [Field] Label m_buzzerPressedInfoTxt = null!;
    [Field] Skeleton m_playerAvatar = null!;
    [Field] Image m_gradientBg = null!;
    [Field] Color m_pumbleBgColor, m_guardBgColor;

    static GameManager Game => GameManager.GetInstance();

    public static void Open(string playerId) => UIManager.Instance.QueuePush(ScreenId.BuzzerPressedPopupId, new() { ["calledby"] = playerId });

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.HoldMe(this);
        var presser = Game.GameData.Game?.FindPlayer(data.Get<string>("calledby"));
        // False also when the presser isn't found in the room; the devils' name and colour are
        // then used, and the figure isn't updated.
        bool isPumble = presser is { IsPumble: true };
        string squad = IslandQueries.NameOf(isPumble ? PlayerRole.PUMBLE : PlayerRole.DEVIL);
        m_buzzerPressedInfoTxt.Text = string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.BUZZER_PRESS_INFO, squad).ToUpperInvariant();
        m_gradientBg.Color = isPumble ? m_pumbleBgColor : m_guardBgColor;
        if (presser is { IsSpectator: false }) m_playerAvatar.ShowPlain(presser, "buzzer", loop: false);
        QZ_SoundManager.Instance.CheckIsAlreadyPlayingAndPlayAudioClip(mPressBuzzerClip);
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled() => Game.ReleaseMe(this);
}
