using Protocol.Rooms;

namespace Client;

/// <summary>Dresses the plain figure as a player of a classic room: in his colour, with his hat.</summary>
public static class PlainLooks
{
    public static void WearPlain(this Skeleton figure, Player? player)
    {
        if (player?.Avatar is not { } avatar) return;
        AvatarManager.Instance.SetCharacterAvatar(figure, null, avatar.Hat);
        AvatarManager.Instance.SetSpineSkeletonColor(avatar, figure);
    }

    public static void ShowPlain(this Skeleton figure, Player? player, string clip, bool loop = true)
    {
        figure.WearPlain(player);
        figure.Play(0, clip, loop);
    }
}
