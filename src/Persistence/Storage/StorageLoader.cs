namespace Vexo.Persistence;

/// <summary>
/// Reads a storage when it joins the game. A file that is not there yet or cannot be understood leaves an empty storage;
/// a disk that does not answer gets a second chance, because an empty storage would then replace a good file.
/// </summary>
sealed class StorageLoader(string prefix)
{
    public TimeSpan RetryPause { get; init; } = TimeSpan.FromSeconds(5);

    public void Load(IFullDataStorage storage)
    {
        try
        {
            storage.Load();
        }
        catch (DirectoryNotFoundException)
        {
            Log.Info($"{prefix}dataStorage directory does not exist {storage}");
        }
        catch (FileNotFoundException)
        {
            Log.Info($"{prefix}dataStorage file does not exist {storage}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{prefix}Could not load dataStorage {storage} \n {e.Message} \n Retry loading.");
            Thread.Sleep(RetryPause);
            LoadAgain(storage);
        }
        catch (Exception e)
        {
            Log.Error($"{prefix}Could not load dataStorage {storage} \n {e.Message} \n Reset model.");
        }
    }

    void LoadAgain(IFullDataStorage storage)
    {
        try
        {
            storage.Load();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{prefix}Could not load dataStorage {storage}\n {e.Message}");
            throw new DataFolderException($"What the game has saved cannot be opened: {e.Message}", e);
        }
    }
}
