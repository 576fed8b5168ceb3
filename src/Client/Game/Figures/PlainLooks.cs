using Protocol.Rooms;

namespace Client;

/// <summary>Dresses the plain figure as a player of a classic room, with the player's colour and hat.</summary>
public static class PlainLooks
{
    const float kFlickerAlpha = 0.3f, kFlickerTime = 0.3f;

    public static void WearPlain(this Skeleton figure, Player? player)
    {
        if (player?.Avatar is not { } avatar) return;
        AvatarManager.Instance.SetCharacterAvatar(figure, skinId: null, avatar.Hat);
        AvatarManager.Instance.SetSpineSkeletonColor(avatar, figure);
    }

    public static void ShowPlain(this Skeleton figure, Player? player, string clip, bool loop = true)
    {
        figure.WearPlain(player);
        figure.Play(track: 0, clip, loop);
    }

    /// <summary>Lets the figure flicker while the player is disconnected or has minimised the game.</summary>
    /// <param name="flicker">The tween that the last call returned.</param>
    /// <param name="alpha">Opacity of the figure while it doesn't flicker.</param>
    public static Tween? ShowConnection(this Skeleton figure, Player? player, Tween? flicker, float alpha = 1)
    {
        bool mustFlicker = player is { AboutToBeDisconnected: true };
        bool isFlickering = flicker is { IsPlaying: true };
        if (mustFlicker == isFlickering) return flicker;
        flicker?.Stop();
        figure.Alpha = alpha;
        return mustFlicker ? figure.FadeTo(kFlickerAlpha, kFlickerTime).Loop(times: -1, LoopKind.Back) : null;
    }
}
