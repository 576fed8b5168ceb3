/*
 * Loads a skeleton into the figure, then plays animations whose names depend on the weapon slot.
 */
namespace Client;

/// <summary>Moves a hero's figure with the weapon that he holds.</summary>
public sealed class HeroAnimation(IHeroAvatar avatar, Skeleton figure, bool isPrimary = true)
{
    const string kIdle = "idle";

    /// <summary>
    /// With the key "idle", this gives "idle_primary" or "idle_secondary".
    /// </summary>
    public string GetAnimationName(string key) => $"{key}_{(isPrimary ? "primary" : "secondary")}";

    public async Task Begin()
    {
        // The figure may be destroyed during the wait, so it is checked afterwards.
        if (await AvatarManager.Instance.GetSkeletonAssetByKey(avatar.SkeletonId) is not { } skeleton || !figure.IsAlive()) return;
        figure.Skin = avatar.GetSkinName(isPrimary);
        figure.Data = skeleton;
        SetAnimation(0, kIdle, true);
    }

    public void SetAnimation(int trackIndex, string animation, bool loop) => figure.Play(trackIndex, GetAnimationName(animation), loop);
}
