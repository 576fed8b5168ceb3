using System.Globalization;
using System.Runtime.CompilerServices;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Dresses figures as heroes or in items of the wardrobe, and colours them.</summary>
public sealed class AvatarManager : MonoBehaviorSingletonPersistentOnCreate<AvatarManager>
{
    const string downloadStartEvent = "avatar_asset_download_start", downloadCompleteEvent = "avatar_asset_download_complete";
    const string SPECTATOR_ADDR = "spect", SPECTATOR_KEY = "guest_SkeletonData";
    const string kFigures = "avatar", kAnimators = "animator", kWardrobeFigure = "figure";
    const string kDefaultSkin = "default", kBaseSkin = "base", kIdle = "idle";

    readonly AvatarAssetCache mAssets = new([new(addresses: [SPECTATOR_ADDR], kFigures), new(addresses: [], kAnimators)]);
    readonly ConditionalWeakTable<Skeleton, PendingLook> mPendingLooks = [];

    public bool IsInitialised { get; private set; }
    public bool IsDownloadSuccess { get; private set; } = true;

    /// <summary>The plain figure that wears the hats and skins of the wardrobe.</summary>
    public SkeletonData? DefaultAsset => Content.Get<SkeletonData>(kWardrobeFigure);

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Keeps the numbers on figures readable when a figure is mirrored.</summary>
    protected override void OnCreated() => Skeleton.Turned = (figure, scale) => Util.FlipBoneForSkeleton(figure, skeletonAnimation: null, scale);

    public Task DownloadAssets() => DownloadAndCacheAddressables();

    public async Task<SkeletonData?> GetSkeletonAssetByKey(string key) =>
        await GetAssetByKey<SkeletonData>(key, kFigures) ?? await GetAssetByKey<SkeletonData>(Info.DEFAULT_SKELETON_ID, kFigures);

    public async Task<AnimatorData?> GetSkinAnimatorsByKey(string key) =>
        await GetAssetByKey<AnimatorData>(key, kAnimators) ?? await GetAssetByKey<AnimatorData>(Info.DEFAULT_ANIMATOR_ID, kAnimators);

    public Task<SkeletonData?> GetSpectatorSkeletonAsset() => GetSkeletonAssetByKey(SPECTATOR_KEY);
    public Task<T?> GetAssetByKey<T>(string key, string cacheLocationLabel) where T : class => mAssets.Find<T>(key, cacheLocationLabel);
    public bool GetAssetByKeyForCache(string key, string cacheLocationLabel) => mAssets.Holds(key, cacheLocationLabel);

    /// <summary>Shows a hero on a figure of a screen, on one in the world, or on both. The one in the world plays its idle animation.</summary>
    public void SetQuorrelsSkin(Skeleton? screenFigure, Skeleton? worldFigure, string heroId, string skinId = "")
    {
        if (Game.HeroManager?.BuildPlayerHeroWithId(heroId, skinId) is { } hero) SetHeroSkin(hero, screenFigure, worldFigure);
    }

    public void SetHeroSkin(IPlayerHero hero, Skeleton? screenFigure, Skeleton? worldFigure)
    {
        if (EnsureVisibleLook(hero) is not { DefaultSkinName.Length: > 0 } look) return;
        if (screenFigure != null) Dress(screenFigure, look.SkeletonId, look.DefaultSkinName).Forget();
        if (worldFigure != null) Dress(worldFigure, look.SkeletonId, look.DefaultSkinName, kIdle).Forget();
    }

    /// <summary>
    /// Makes sure that the client can show the hero, and returns the hero's look. If the client lacks its figure, the hero gets the skin that the local player
    /// has equipped.
    /// </summary>
    public IHeroAvatar? EnsureVisibleLook(IPlayerHero? hero)
    {
        if (hero?.HeroAvatar is not { } look) return null;
        string figure = look.SkeletonId;
        bool hasFigure = GetAssetByKeyForCache(figure, kFigures) || Content.Locate(figure).Length > 0;
        if (!hasFigure) look.SetSkin(Game.SkinManager?.Inventory.GetEquippedSkin(hero.Configuration.BaseId));
        return look;
    }

    public void SetPlayerSpineSkin(IAvatar avatar, Skeleton? screenFigure, Skeleton? worldFigure) =>
        SetQuorrelsSkin(screenFigure, worldFigure, avatar.HeroId, avatar.SkinId);

    public void SetPlayerCustomization(IAvatar avatar, Skeleton screenFigure, bool applySkin)
    {
        if (applySkin) SetPlayerSpineSkin(avatar, screenFigure, worldFigure: null);
    }

    /// <summary>Shows a player of an actor-component room as the hero that they play there.</summary>
    public Task SetActorCustomization(Actor? actor, Skeleton screenFigure, string clip, bool loop = true) =>
        ShowHero(actor.GetHeroData()?.GetPlayerHero(), screenFigure, clip, loop);

    public void SetSpectatorSkin(Skeleton worldFigure) => Dress(worldFigure, GetSpectatorSkeletonAsset(), kDefaultSkin, kIdle).Forget();

    public Task SetCharacterSkin(string skinName, Skeleton figure, string skeletonId) => Dress(figure, skeletonId, skinName);

    /// <summary>Shows the hero of an avatar. The clip starts when the hero's figure has loaded.</summary>
    public Task ShowPlayer(IAvatar avatar, Skeleton figure, string clip, bool loop) => ShowHero(avatar.GetPlayerHero(), figure, clip, loop);

    public async Task ShowHero(IPlayerHero? hero, Skeleton figure, string clip, bool loop)
    {
        if (EnsureVisibleLook(hero) is { } look) await Dress(figure, look.SkeletonId, look.DefaultSkinName, clip, loop);
        else if (figure.IsAlive()) figure.Play(track: 0, clip, loop);
    }

    /// <summary>Shows an item of the wardrobe in its default colour, on the plain figure or on one that the item names.</summary>
    public async Task ShowPart(PartInfo? part, Skeleton figure, string clip, bool loop)
    {
        if (part is { isAddressable: true })
        {
            await Dress(figure, part.AddressableKey, part.Name, clip, loop);
        }
        else
        {
            // A look that is still loading must not replace this one.
            mPendingLooks.Remove(figure);
            if (figure.Data != DefaultAsset) figure.Data = DefaultAsset;
            WearOnBase(figure, part?.Name);
            figure.Play(track: 0, clip, loop);
        }
        SetDefaultColor(part, figure);
    }

    /// <summary>Dresses a figure in a skin and a hat of the wardrobe.</summary>
    public void SetCharacterAvatar(Skeleton? skeleton, string? skinId, string? hatId)
    {
        var wardrobe = Game.GameObjectData.CustomizationData;
        WearOnBase(skeleton, Array.Find(wardrobe.Skins, part => part.Id == skinId)?.Name, Array.Find(wardrobe.Hats, part => part.Id == hatId)?.Name);
    }

    public void SetCustomColorAndSkin(Skeleton figure, Player player, string skinName)
    {
        WearOnBase(figure, skinName);
        SetSpineSkeletonColor(player.Avatar, figure);
    }

    /// <summary>Resets a figure, dresses it as the hero of the avatar if <paramref name="applySkin"/> is set, and colours it.</summary>
    public void InitializeSpineCharacter(IAvatar avatar, Skeleton figure, bool applySkin)
    {
        figure.Reset();
        SetPlayerCustomization(avatar, figure, applySkin);
        SetSpineSkeletonColor(avatar, figure);
    }

    /// <summary>
    /// Resets a figure, dresses it as the hero that the player plays in an actor-component room if <paramref name="applySkin"/> is set, and colours it.
    /// </summary>
    public void InitializeSpineACSCharacter(Actor actor, Skeleton figure, bool applySkin)
    {
        figure.Reset();
        if (applySkin && actor.GetHeroData()?.GetPlayerHero() is { } hero) SetHeroSkin(hero, figure, worldFigure: null);
        SetSpineSkeletonColor(actor.Avatar(), figure);
    }

    /// <summary>Colours a figure. If its look is still loading, the colour is applied afterwards, since the new look would remove it.</summary>
    public void SetSpineSkeletonColor(ColorInfo? color, Skeleton? skeleton)
    {
        if (color == null || !skeleton.IsAlive()) return;
        if (mPendingLooks.TryGetValue(skeleton, out var pending)) pending.Color = color;
        else AvatarDye.Dye(skeleton, color);
    }

    public void SetSpineSkeletonColor(IAvatar? avatar, Skeleton? skeleton) =>
        SetSpineSkeletonColor(avatar == null ? null : AvatarDye.Find(avatar.Color), skeleton);

    public void SetDefaultColor(PartInfo? part, Skeleton? skeleton)
    {
        if (int.TryParse(part?.DefaultColorId, CultureInfo.InvariantCulture, out int id)) SetSpineSkeletonColor(AvatarDye.Find(id), skeleton);
    }

    public void SetPlayerColor(Color color, Skeleton figure) => AvatarDye.Tint(figure, color);

    public Color GetAvatarProfileBGColor(int colorId) => QZ_UtilityClass.GetColorFromHexa(AvatarDye.Behind(colorId).Background);
    public Color GetAvatarProfileGredientColor(int colorId) => QZ_UtilityClass.GetColorFromHexa(AvatarDye.Behind(colorId).Gradient);

    async Task DownloadAndCacheAddressables()
    {
        IsInitialised = false;
        IsDownloadSuccess = true;
        bool isNew = Game.IsFirstMatch();
        if (isNew) GameAnalyticsEventTracker.Instance.LogFTUEFunnel(downloadStartEvent);
        IsDownloadSuccess = await mAssets.Fill();
        if (isNew && IsDownloadSuccess) GameAnalyticsEventTracker.Instance.LogFTUEFunnel(downloadCompleteEvent);
        IsInitialised = true;
    }

    Task Dress(Skeleton figure, string skeletonId, string skin, string? clip = null, bool loop = true) =>
        Dress(figure, GetSkeletonAssetByKey(skeletonId), skin, clip, loop);

    async Task Dress(Skeleton figure, Task<SkeletonData?> loading, string skin, string? clip = null, bool loop = true)
    {
        var pending = new PendingLook();
        mPendingLooks.AddOrUpdate(figure, pending);
        var data = await loading;
        bool isOutdated = !mPendingLooks.TryGetValue(figure, out var latest) || latest != pending;
        if (isOutdated) return;
        mPendingLooks.Remove(figure);
        if (!figure.IsAlive()) return;
        if (data != null)
        {
            figure.Skin = skin;
            figure.Data = data;
        }
        if (pending.Color != null) AvatarDye.Dye(figure, pending.Color);
        if (clip != null) figure.Play(track: 0, clip, loop);
    }

    static void WearOnBase(Skeleton? figure, params ReadOnlySpan<string?> parts)
    {
        if (figure?.Data is not { } data) return;
        List<string> customSkin = [];
        AddSkinToBase(data, customSkin, kDefaultSkin);
        AddSkinToBase(data, customSkin, kBaseSkin);
        foreach (string? part in parts) AddSkinToBase(data, customSkin, part);
        figure.Wear([.. customSkin]);
    }

    static void AddSkinToBase(SkeletonData data, List<string> customSkin, string? skinName)
    {
        if (skinName != null && data.Skins.Contains(skinName) && !customSkin.Contains(skinName)) customSkin.Add(skinName);
    }

    /// <summary>Figure and animator to use in place of missing ones.</summary>
    public static class Info
    {
        public const string DEFAULT_SKELETON_ID = "qv_sk_judy", DEFAULT_ANIMATOR_ID = "qv_sk_judy";
    }

    /// <summary>A look that is loading for a figure, and the colour to apply afterwards.</summary>
    sealed class PendingLook
    {
        public ColorInfo? Color;
    }
}
