/*
 * Collects two numbers, an operation, a display and a guide mode, and raises OnOpenBasket with
 * them. The public fields hold the settings and the controls show them: RefresValue copies fields
 * to controls, ReadInput copies them back. Build attaches the launcher to its form, and OnStarted
 * prepares the dropdowns before it shows the fields' values. A click reads the form, shows the
 * accepted values again and then raises the event. Hiding the form is left to the callers of
 * ShowPanel; BasketIsClosing brings it back.
 */
using System.Globalization;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>A form that asks for any sum or difference, to try the basket with.</summary>
public sealed class BasketLauncher : Component
{
    /// <param name="showNumber">With cards instead of things.</param>
    public delegate void BasketLauncherEvent(int firstNumber, int secondNumber, bool isAddition, bool showNumber, BkBasket.GuideMode guideMode);

    public event BasketLauncherEvent? OnOpenBasket;

    /// <summary>
    /// Values set before the component starts appear in the form. Later changes need a call of
    /// RefresValue, and ReadInput overwrites them with what the controls hold.
    /// </summary>
    public int m_FirstNumber = 5, m_SecondNumber = 3;
    public bool m_IsAddition = true, m_ShowNumber;
    public BkBasket.GuideMode m_GuideMode = BkBasket.GuideMode.FullyGuided;

    public readonly TextField m_InputFirstNumber = new(), m_InputSecondNumber = new();
    public readonly Toggle m_ToggleIsAddition = new();
    public readonly Button m_OpenBasketButton = new();
    public readonly Dropdown m_DropdownModel = new(), m_DropdownGuideMode = new();

    /// <summary>The form with its launcher.</summary>
    public static SceneObject Build()
    {
        var launcher = new BasketLauncher();
        return Workbench.Explained("Open lays out any sum between 0 and 99999; its answer closes the basket.",
            Dialog("Counting basket", 8.4f,
                Labelled("First number", Field(launcher.m_InputFirstNumber)),
                Labelled("Second number", Field(launcher.m_InputSecondNumber)),
                Labelled("Addition", Switch(launcher.m_ToggleIsAddition)),
                Labelled("Display", Dropdown(launcher.m_DropdownModel)),
                Labelled("Guide", Dropdown(launcher.m_DropdownGuideMode)),
                Button(launcher.m_OpenBasketButton, "Open", ButtonColour.Green).Wide(3)).Gap(0.12f)
        ).Named("BasketLauncher").With(launcher);
    }

    protected override void OnStarted()
    {
        m_OpenBasketButton.Clicked.Subscribe(this, _ => OnOpenBasketButtonCliked());
        // Without a running basket test this does nothing, and the form still works for other
        // subscribers of OnOpenBasket.
        ScBasketTest.Inst?.SetBasketLauncher(this);
        m_DropdownModel.Options = ["Model", "Number"];
        // GetNames lists the modes by ascending value, and the dropdown's index is cast to and
        // from the enum. The two agree only while the values run from 0 without gaps.
        m_DropdownGuideMode.Options = Enum.GetNames<BkBasket.GuideMode>();
        RefresValue();
    }

    public void RefresValue()
    {
        m_InputFirstNumber.Text = m_FirstNumber.ToString(CultureInfo.InvariantCulture);
        m_InputSecondNumber.Text = m_SecondNumber.ToString(CultureInfo.InvariantCulture);
        m_ToggleIsAddition.IsOn = m_IsAddition;
        m_DropdownModel.Value = m_ShowNumber ? 1 : 0;
        m_DropdownGuideMode.Value = (int)m_GuideMode;
    }

    /// <summary>A field that holds no number keeps the one that it had.</summary>
    public void ReadInput()
    {
        // With 5 and 3 stored, the entries "12" and "x" give 12 and 3.
        m_FirstNumber = Read(m_InputFirstNumber) ?? m_FirstNumber;
        m_SecondNumber = Read(m_InputSecondNumber) ?? m_SecondNumber;
        m_IsAddition = m_ToggleIsAddition.IsOn;
        m_ShowNumber = m_DropdownModel.Value == 1;
        m_GuideMode = (BkBasket.GuideMode)m_DropdownGuideMode.Value;

        // A sign and surrounding spaces are accepted. Empty text, "1.5" and numbers beyond the
        // range of int, such as 3000000000, give null.
        static int? Read(TextField field) => int.TryParse(field.Text, CultureInfo.InvariantCulture, out var number) ? number : null;
    }

    public void OnOpenBasketButtonCliked()
    {
        ReadInput();
        // Replaces unreadable entries by the numbers that were kept, so that the form shows just
        // what the event carries.
        RefresValue();
        OnOpenBasket?.Invoke(m_FirstNumber, m_SecondNumber, m_IsAddition, m_ShowNumber, m_GuideMode);
    }

    public void ShowPanel(bool shown) => Owner.Active = shown;

    public void BasketIsClosing() => ShowPanel(true);
}
