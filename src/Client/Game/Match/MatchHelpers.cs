using Client;
using Protocol.Rooms;

namespace Tarsel;

/// <summary>Helpers of <see cref="Util"/> for the running match.</summary>
public static class MatchHelpers
{
    const int kMatchesBeforeReplay = 2;
    static readonly string[] sNumberBones = ["squid_number", "squid_number1"];

    static Client.GameData Room => GameManager.GetInstance().GameData;

    extension(Util)
    {
        /// <summary>
        /// Whether the results may offer another match. In a public room, new players without friends get no offer, so that they return to the home screen and
        /// see what is new there.
        /// </summary>
        public static bool CanShowReplayButton() =>
            Room.ProfileStats.GetTotalMatchesPlayed() > kMatchesBeforeReplay || !LastParty.IsWithoutFriends;

        public static Status? GetGameStatus() => Room.State.Game().FindOne<Status>(Types.STATUS);

        /// <summary>Keeps the numbers on a figure readable when the figure is mirrored.</summary>
        /// <param name="skeletonAnimation">The figure, if the first skeleton is null. No caller needs this at present.</param>
        /// <param name="fScaleX">-1 for a mirrored figure, else 1.</param>
        public static void FlipBoneForSkeleton(Skeleton? skeletonGraphic, Skeleton? skeletonAnimation, float fScaleX)
        {
            Skeleton? figure = skeletonGraphic ?? skeletonAnimation;
            if (figure?.Data is not { } data) return;
            foreach (string name in sNumberBones.Where(data.HasBone)) figure.Bone(name)!.Scale = new(fScaleX, 1);
        }
    }
}
