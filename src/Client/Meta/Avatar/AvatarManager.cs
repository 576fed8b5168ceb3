using Protocol.Rooms;

namespace Client;

/// <summary>Puts the look of a player on a figure.</summary>
public sealed class AvatarManager
{
    const string DEFAULT_SKELETON_ID = "qv_sk_judy";
    const string SPECTATOR_KEY = "guest_SkeletonData";
    const string kIdle = "idle";

    public static AvatarManager Instance { get; } = new();

    // every figure comes with the game
    public bool IsInitialised => true;
    public bool IsDownloadSuccess => true;

    public async Task<SkeletonData?> GetSkeletonAssetByKey(string key)
    {
        var skeleton = await Content.Load<SkeletonData>(key);
        return skeleton ?? (key == DEFAULT_SKELETON_ID ? null : await Content.Load<SkeletonData>(DEFAULT_SKELETON_ID));
    }

    public Task<SkeletonData?> GetSpectatorSkeletonAsset() => GetSkeletonAssetByKey(SPECTATOR_KEY);

    /// <summary>Either figure may be missing: the one on a screen, the one in the world.</summary>
    public void SetQuorrelsSkin(Skeleton? screenFigure, Skeleton? worldFigure, string heroId, string skinId = "")
    {
        if (GameManager.GetInstance().HeroManager?.BuildPlayerHeroWithId(heroId, skinId) is { } hero) SetHeroSkin(hero, screenFigure, worldFigure);
    }

    public void SetHeroSkin(IPlayerHero hero, Skeleton? screenFigure, Skeleton? worldFigure) => Dress(hero, screenFigure, worldFigure).Forget();

    public async Task SetCharacterSkin(string skinName, Skeleton figure, string skeletonId)
    {
        if (await GetSkeletonAssetByKey(skeletonId) is { } skeleton && figure.IsAlive()) Dress(figure, skeleton, skinName);
    }

    /// <summary>The player's hero on that figure, and only then the clip: a new look begins anew.</summary>
    public async Task ShowPlayer(IAvatar avatar, Skeleton figure, string clip, bool loop)
    {
        if (avatar.GetPlayerHero()?.HeroAvatar is { } look && await GetSkeletonAssetByKey(look.SkeletonId) is { } skeleton && figure.IsAlive())
            Dress(figure, skeleton, look.DefaultSkinName);
        if (figure.IsAlive()) figure.Play(0, clip, loop);
    }

    async Task Dress(IPlayerHero hero, Skeleton? screenFigure, Skeleton? worldFigure)
    {
        if (hero.HeroAvatar is not { } look || await GetSkeletonAssetByKey(look.SkeletonId) is not { } skeleton) return;
        if (screenFigure.IsAlive()) Dress(screenFigure, skeleton, look.DefaultSkinName);
        if (!worldFigure.IsAlive()) return;
        Dress(worldFigure, skeleton, look.DefaultSkinName);
        worldFigure.Play(0, kIdle, true);
    }

    static void Dress(Skeleton figure, SkeletonData skeleton, string skin)
    {
        figure.Skin = skin;
        figure.Data = skeleton;
    }
}
