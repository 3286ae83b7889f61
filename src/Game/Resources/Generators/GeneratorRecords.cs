using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The producers of one stage, each under a key of its own.</summary>
public sealed class PersistantData_TsGeneratorMgr : GeneratorManager.Logic
{
    public PersistantData_TsGeneratorMgr() => m_DataVersion = 1;

    public PersistantData_TsGeneratorBase? GetItemData(string key) => m_LDataGenerator.Find(generator => generator.m_Key == key);

    public void SetItemData(GeneratorBase generator)
    {
        var data = generator is MarketShop ? new PersistantData_MktGeneratorShop() : new PersistantData_TsGeneratorBase();
        data.ExportObjToData(generator);
        var place = m_LDataGenerator.FindIndex(known => known.m_Key == data.m_Key);
        if (place < 0)
            m_LDataGenerator.Add(data);
        else
            m_LDataGenerator[place] = data;
    }

    public override void ExportObjToData(object source)
    {
        m_LDataGenerator.Clear();
        foreach (var generator in ((GeneratorManager)source).m_LGenerator)
            SetItemData(generator);
    }
}

public class PersistantData_TsGeneratorBase : GeneratorBase.Logic
{
    public PersistantData_TsGeneratorBase() => m_DataVersion = 1;

    public override void ExportObjToData(object source)
    {
        if (source is not GeneratorBase generator)
        {
            Log.Error("Error while loading generator");
            return;
        }
        CopyFrom(generator.m_Logic);
        m_Key = generator.m_KeyNameForLD;
        // The counter is saved without the price, so what was paid for must be saved too.
        if (generator.IsBeingPaid)
            (m_State, m_StateLength) = (generator.StateOncePaid, TimeSpan.Zero);
    }
}

public static class TsGeneratorMgr_Extension
{
    public static void ImportDataToObj(GeneratorManager manager, PersistantData_TsGeneratorMgr data)
    {
        if (data.m_LDataGenerator.Count == 0)
            return; // saved by a release in which this stage had no producers yet
        foreach (var generator in manager.m_LGenerator)
            if (data.GetItemData(generator.m_KeyNameForLD) is { } entry)
                TsGeneratorBase_Extension.ImportDataToObj(generator, entry);
            else
                BugFix.ReportOnce("TsGeneratorMgr_ImportDataToObj_Exception", $"PersistantData_TsGeneratorBase is null for key {generator.m_KeyNameForLD}");
        if (data.m_LDataGenerator.Count > manager.m_LGenerator.Count(generator => data.GetItemData(generator.m_KeyNameForLD) != null))
            Log.Warning($"The saved game has a producer that {manager.Owner.Path} does not know.");
    }
}

public static class TsGeneratorBase_Extension
{
    public static void ImportDataToObj(GeneratorBase generator, PersistantData_TsGeneratorBase? data)
    {
        if (data == null)
            return;
        var line = generator.m_Logic; // still as the table or the scene has made it
        RecordCheck.FallBack(data, line);
        if (data.m_MaxItem == 0 && line.m_MaxItem > 0)
        {
            Log.Warning($"The saved {generator.m_KeyNameForLD} would never give anything: it gives what its table says.");
            data.m_MaxItem = line.m_MaxItem;
        }
        generator.m_Logic.CopyFrom(data);
        if (generator is MarketShop shop)
            MktGeneratorShop_Extension.ImportDataToObj(shop, data as PersistantData_MktGeneratorShop);
        if (generator is AppleTree tree)
            tree.m_loading = true;
    }
}
