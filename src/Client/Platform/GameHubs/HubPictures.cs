namespace Tarsel.GameHub;

/// <summary>Keeps the pictures of platform users on the disk for a while.</summary>
static class HubPictures
{
    const string SOCIAL_IMAGES_FOLDER_NAME = "social_images";

    /// <summary>Null if there is none, or only an old or spoilt one.</summary>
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

    /// <summary>What can't be kept is fetched again next time.</summary>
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

    /// <summary>The id comes from elsewhere: it only serves to make a name.</summary>
    static string FileOf(string userId) => Path.Combine(Files.Data, SOCIAL_IMAGES_FOLDER_NAME, Util.SHA1Encode(userId) + ".png");
}
