/// <summary>Cleans up after a game that a test has ended.</summary>
static class EndedGame
{
    /// <summary>Deletes the game's data folder. Tries again for a second, because the game may still be writing to it.</summary>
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
