namespace Client;

/// <summary>Shows pets. They share one figure, and differ in skin, voice and the clips that some breeds have of their own.</summary>
public static class PetLook
{
    const string kFigure = "pet";

    public static void Dress(this Skeleton figure, PetData pet, string clip, bool loop)
    {
        figure.Skin = pet.AddressableKey;
        figure.Data = PetAvatarManager.Instance.GetPetSkeletonAssetByKey(kFigure);
        figure.Play(track: 0, figure.ClipFor(pet, clip), loop);
    }

    /// <summary>Returns the breed's own version of a clip, or the common one if there is none.</summary>
    public static string ClipFor(this Skeleton figure, PetData? pet, string key)
    {
        if (pet == null) return key;
        string ownClip = $"{pet.Breed}_{key}";
        return figure.Data?.Has(ownClip) == true ? ownClip : key;
    }

    /// <param name="mood">Happy, Sad or Bark.</param>
    public static string VoiceOf(PetData pet, string mood) => $"Pet_{pet.Species}_{mood}";
}
