namespace Client;

/// <summary>All pets share one figure: what tells them apart is their skin, their voice and the clips that a breed has of its own.</summary>
public static class PetLook
{
    const string kFigure = "pet";

    public static void Dress(this Skeleton figure, PetData pet, string clip, bool loop)
    {
        figure.Skin = pet.AddressableKey;
        figure.Data = PetAvatarManager.Instance.GetPetSkeletonAssetByKey(kFigure);
        figure.Play(0, figure.ClipFor(pet, clip), loop);
    }

    /// <summary>The breed's own clip, where it has one.</summary>
    public static string ClipFor(this Skeleton figure, PetData? pet, string key) =>
        pet != null && $"{pet.Breed}_{key}" is var own && figure.Data?.Has(own) == true ? own : key;

    /// <param name="mood">Happy, Sad or Bark.</param>
    public static string VoiceOf(PetData pet, string mood) => $"Pet_{pet.Species}_{mood}";
}
