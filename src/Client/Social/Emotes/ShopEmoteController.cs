/*
 * Pops the bubble up from zero scale, plays an emote on its skeleton and shrinks it back after a
 * delay. Showing and hiding share one routine reference, so a new emote or an early hide cancels
 * the hide that is still pending.
 */
using System.Collections;

namespace Client;

/// <summary>The speech bubble that previews emotes in the wardrobe.</summary>
public sealed class ShopEmoteController : Component
{
    const float kSize = 1;

    [Field] Skeleton emoteSpine = null!;
    [Field] float animSpeed = 0.2f;

    Routine? emoting;

    protected override void OnEnabled() => emoteSpine.Node.Scale = Vector2.Zero;

    public void ShowEmote(EmoteAnimationInfo info, float hideDuration, Color color)
    {
        // Otherwise the delay of the previous emote would run out during the new one and hide it
        // too early.
        Stop(emoting);
        emoting = Run(StartEmoting(info, hideDuration, color));
    }

    public void HideEmote()
    {
        Stop(emoting);
        Tween.StopAll(emoteSpine.Node);
        emoteSpine.Node.ScaleTo(0, 0, animSpeed);
    }

    IEnumerator StartEmoting(EmoteAnimationInfo info, float hideDuration, Color color)
    {
        info.PlayOn(emoteSpine, color);
        Tween.StopAll(emoteSpine.Node);
        emoteSpine.Node.ScaleTo(kSize, kSize, animSpeed).With(Ease.OutBack);
        yield return Wait.Seconds(hideDuration);
        // This routine ends by itself, so HideEmote has nothing to stop.
        emoting = null;
        HideEmote();
    }
}
