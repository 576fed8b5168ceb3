namespace Tarsel.GameHub;

/// <summary>Keeps the images of platform users on disk for some time.</summary>
static class HubPictures
{
    const string SOCIAL_IMAGES_FOLDER_NAME = "social_images";

    /// <summary>Returns the saved image of a user. Null if there is none, or if it is damaged or older than <paramref name="maxAge"/> in seconds.</summary>
    public static Texture? Read(string userId, double maxAge)
    {
        var file = FileOf(userId);
        try
        {
            if (!File.Exists(file)) return null;
            var age = Clock.Utc - File.GetLastWriteTimeUtc(file);
            return age.TotalSeconds < maxAge ? Texture.Read(File.ReadAllBytes(file)) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Saves the image of a user. If that fails, it is loaded again next time.</summary>
    public static void Write(string userId, Texture picture)
    {
        var file = FileOf(userId);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, picture.ToPng());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once($"The picture of a platform user was not kept: {error.Message}");
        }
    }

    /// <summary>Path for the image of a user. The id comes from outside, so only its hash is used as the file name.</summary>
    static string FileOf(string userId) => Path.Combine(Files.Data, SOCIAL_IMAGES_FOLDER_NAME, Util.SHA1Encode(userId) + ".png");
}
