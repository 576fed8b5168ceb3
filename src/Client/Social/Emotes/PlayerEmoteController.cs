using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The speech bubble over a figure that shows the player's emotes.</summary>
public sealed class PlayerEmoteController : Component
{
    const float kSize = 0.5f, kRiseHeight = 0.4f;

    [Field] Skeleton emoteSpine = null!;

    /// <summary>Seconds in which the bubble appears or disappears.</summary>
    [Field] float animSpeed = 0.2f;
    [Field] float mSize = kSize;

    Routine? emoting;

    protected override void OnEnabled()
    {
        emoting = null;
        emoteSpine.Node.Scale = Vector2.Zero;
        emoteSpine.Node.Position = default;
    }

    /// <param name="emoteId">Number of the emote as used in rooms, which is the end of its id.</param>
    public void ShowEmote(string emoteId, EmotePumbleType pumbleType, float hideDuration, Color color)
    {
        string itemId = "IGE-" + emoteId.PadLeft(3, '0');
        if (GameManager.GetInstance().PlayerEmoteManager?.GetEmoteStoreDetail(itemId) is not { } emote || !Node.IsActive) return;
        // Otherwise the new emote would be hidden when the time of the previous one is up.
        Stop(emoting);
        // EmotePumbleType has the same values as PlayerRole. Emotes of ghosts look like those of living players.
        emoting = Run(StartEmoting(new EmoteAnimationInfo(emote, (PlayerRole)pumbleType, IsAlive: true), hideDuration, color));
    }

    public void HideEmote()
    {
        Stop(emoting);
        emoting = null;
        Tween.StopAll(emoteSpine.Node);
        emoteSpine.Node.MoveTo(0, 0, animSpeed);
        emoteSpine.Node.ScaleTo(0, 0, animSpeed);
        QZEmojiHandler.instance?.BubbleHidden();
    }

    IEnumerator StartEmoting(EmoteAnimationInfo info, float hideDuration, Color color)
    {
        info.PlayOn(emoteSpine, color);
        Tween.StopAll(emoteSpine.Node);
        emoteSpine.Node.ScaleTo(mSize, mSize, animSpeed).With(Ease.OutBack);
        emoteSpine.Node.MoveTo(0, kRiseHeight, animSpeed);
        yield return Wait.Seconds(hideDuration);
        // This routine ends by itself, so HideEmote has nothing to stop.
        emoting = null;
        HideEmote();
    }
}
