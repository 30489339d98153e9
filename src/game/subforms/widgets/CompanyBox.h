#pragma once

class Company;
class Graphics;

enum CompanyBoxType : int { COMPANY_BOX_TYPE_FANS, COMPANY_BOX_TYPE_FRIENDLY, COMPANY_BOX_TYPE_END };
/// A company's row, 202 x 20. `type` is a CompanyBoxType.
void DrawCompanyBox(Graphics& g, Company& company, int type, int x, int y);
