using Client;
using Protocol.Rooms;

namespace Tarsel;

/// <summary>What <see cref="Util"/> knows about the running match.</summary>
public static class MatchHelpers
{
    const int kMatchesBeforeReplay = 2;
    static readonly string[] sNumberBones = ["squid_number", "squid_number1"];

    static Client.GameData Room => GameManager.GetInstance().GameData;

    extension(Util)
    {
        /// <summary>Much waits at home for a beginner; but whom a friend has asked in stays with him.</summary>
        public static bool CanShowReplayButton() =>
            Room.ProfileStats.GetTotalMatchesPlayed() > kMatchesBeforeReplay || !LastParty.IsAmongStrangers;

        public static Status? GetGameStatus() => Room.State.Game().FindOne<Status>(Types.STATUS);

        /// <summary>Keeps the number on a figure's chest and hat readable when he turns round.</summary>
        /// <param name="fScaleX">-1 on a figure that is drawn mirrored.</param>
        public static void FlipBoneForSkeleton(Skeleton? skeletonGraphic, Skeleton? skeletonAnimation, float fScaleX)
        {
            if ((skeletonGraphic ?? skeletonAnimation) is not { Data: { } data } figure) return;
            foreach (string name in sNumberBones.Where(data.HasBone)) figure.Bone(name)!.Scale = new(fScaleX, 1);
        }
    }
}
