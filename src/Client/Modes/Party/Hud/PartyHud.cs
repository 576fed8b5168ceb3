using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>What lies over every game of a party: settings, latency, watchers, emotes, and the keys until I walk.</summary>
public sealed class PartyHud : Component
{
    [Field] Button mSettings = null!;
    [Field] QZEmoteParentBtn mEmoteButton = null!;
    [Field] Label mPingText = null!, m_numberOfSpectatorCnt = null!;
    [Field] Node m_spectorCountHolder = null!, mWalkKeys = null!;

    bool mHasWalked;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        mSettings.Tapped += () => QZPopUpManager.Instance?.ShowSettingsInMatch();
        mEmoteButton.InitializeButton(() => QZPopUpManager.Instance?.ShowEmoteWheel());
        ShowPing(Game.SFS.GetPingRate());
    }

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;
    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    protected override void OnFrame()
    {
        int watchers = PartyRoom.State.SpectatorPlayers().Count;
        m_spectorCountHolder.Active = watchers > 0;
        m_numberOfSpectatorCnt.Text = watchers.ToString(CultureInfo.InvariantCulture);
        var me = DPGGameManager.Instance?.mainPlayer;
        mEmoteButton.Node.Active = !PartyRoom.IsWatching;
        mEmoteButton.EnableDisableInteraction(PartyRoom.MyFigure is not { m_canEmote: false });
        mHasWalked |= me is { pMoveDirection: var way } && way != default;
        mWalkKeys.Active = !mHasWalked && me is { ignoreJoystickMovement: false };
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is LatencyMearsuredEvent measured) ShowPing(measured.Latency);
    }

    void ShowPing(int latency)
    {
        mPingText.Text = string.Create(CultureInfo.InvariantCulture, $"{latency} ms");
        mPingText.Color = QZ_UtilityClass.ColorOfPing(latency);
    }
}
