/// <summary>What a game in a test leaves behind when it ends.</summary>
static class EndedGame
{
    /// <summary>What is still being written to its folder goes too.</summary>
    public static void Delete(DirectoryInfo data)
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                data.Delete(recursive: true);
                return;
            }
            catch (IOException) when (tries < 50)
            {
                Thread.Sleep(20);
            }
        }
    }
}
