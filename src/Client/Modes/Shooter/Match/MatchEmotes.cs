using Protocol.Rooms;

namespace Client;

/// <summary>
/// Shows the emotes of the players above their heads. Opens the emote wheel with a key, and closes it when it is in the way. Bots sometimes show an emote when
/// they have knocked somebody out.
/// </summary>
public sealed class MatchEmotes : ActorCompListener
{
    const string kKey = "T";
    const float kGloatChance = 0.35f, kWheelTime = 4;

    /// <summary>Emotes that a bot may show after it has knocked out a player: giggle, hooray and ahoy.</summary>
    static readonly int[] sGloatingEmotes = [1, 2, 5];

    [Field] Button mButton = null!;

    float mOpenFor;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.RaiseEvent += OnGameEvent;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Game.RaiseEvent -= OnGameEvent;
        QZPopUpManager.Instance?.HideEmoteWheel();
    }

    protected override void OnFrame()
    {
        if (GameKeys.WentDown(kKey) && mButton.Interactable && mButton.Node.IsActive) mButton.Tap();
        mOpenFor = QZEmojiHandler.instance is { isEmoteWheelOpen: true } ? mOpenFor + Clock.Delta : 0;
        if (mOpenFor > 0 && IsWheelInTheWay()) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    /// <summary>Whether the emote wheel must close: the player clicks elsewhere or doesn't use it, the match is over, or the kill camera is open.</summary>
    bool IsWheelInTheWay()
    {
        if (Game.GameData.State.IsMatchOver() || UIManager.Instance.GetScreen(ScreenId.KillCamePopUpScreenId) is not null) return true;
        bool isPointerOnWheel = QZEmojiHandler.instance!.Rect.Box.Contains(Pointer.Main.Position) || mButton.Rect.Box.Contains(Pointer.Main.Position);
        return !isPointerOnWheel && (Pointer.Main.WentDown || mOpenFor > kWheelTime);
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Data is not PlayerStats { isKilled: true, killerId: { Length: > 0 } killer } || killer == e.actorId) return;
        if (Game.GameData.State.GetActorPlayer(killer).IsBot() && Random.Shared.NextSingle() < kGloatChance)
            Show(killer, sGloatingEmotes[Random.Shared.Next(sGloatingEmotes.Length)]);
    }

    static void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } shown }) Show(shown.PlayerId, shown.ReactionEmojiId);
    }

    static void Show(string player, int emote)
    {
        if (Game.GetPWPlayerController(player) is { InputController: { m_canEmote: true } figure }) figure.ShowEmote($"{emote}");
    }
}
