namespace Tarsel.GameHub;

/// <summary>Keeps the images of platform users on disk for some time.</summary>
static class HubPictures
{
    const string SOCIAL_IMAGES_FOLDER_NAME = "social_images";

    /// <summary>Returns the image of a user, or null if there is none, or only an outdated or damaged one.</summary>
    public static Texture? Read(string userId, double freshFor)
    {
        var file = FileOf(userId);
        try
        {
            return File.Exists(file) && (Clock.Utc - File.GetLastWriteTimeUtc(file)).TotalSeconds < freshFor ? Texture.Read(File.ReadAllBytes(file)) : null;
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

    /// <summary>Path for the image of a user. The id comes from outside, so the name is only derived from it.</summary>
    static string FileOf(string userId) => Path.Combine(Files.Data, SOCIAL_IMAGES_FOLDER_NAME, Util.SHA1Encode(userId) + ".png");
}
